namespace Brennik;

/// <summary>Releases the reference on a sprite when the image that has this component is destroyed.</summary>
public sealed class SpriteReferenceHolder : Component
{
    private SpriteReference? spriteRef;

    public void SetSpriteReference(SpriteReference reference) => spriteRef = reference;

    protected override void OnDestroy() => spriteRef?.TryRelease(finalized: true);
}
