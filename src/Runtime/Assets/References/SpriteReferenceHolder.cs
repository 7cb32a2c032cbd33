namespace Brennik;

/// <summary>Ends the reference on a sprite together with the image that carries this.</summary>
public sealed class SpriteReferenceHolder : Component
{
    private SpriteReference? spriteRef;

    public void SetSpriteReference(SpriteReference reference) => spriteRef = reference;

    protected override void OnDestroy() => spriteRef?.TryRelease(finalized: true);
}
