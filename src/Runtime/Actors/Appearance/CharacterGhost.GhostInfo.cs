// A single after-image.
public sealed partial class CharacterGhost
{
    /// <summary>Owns the object, the baked mesh and the material of one ghost.</summary>
    private sealed class GhostInfo
    {
        private static readonly int AlphaId = Shader.Id("_Alpha");

        private GameObject? gameObject;
        private Mesh? worn;
        private Mesh? mesh;
        private Material? material;

        /// <summary>The real time at which it was last shown.</summary>
        public float ShowTime { get; private set; }

        /// <summary>False before <see cref="Create"/>, after the object has gone with its scene, and once the model wears something else.</summary>
        public bool Shows(SkinnedMeshRenderer model) => gameObject != null && ReferenceEquals(worn, SkinnedMeshRenderer.MeshState.OwnValue(model));

        public void Create(string name, SkinnedMeshRenderer model, Material original, Transform? parent)
        {
            Release();
            worn = SkinnedMeshRenderer.MeshState.OwnValue(model);
            mesh = new Mesh { Name = name };
            model.BakeMesh(mesh);
            material = new Material(original);
            gameObject = new GameObject(name);
            gameObject.Transform.SetParent(parent.OrNull());
            gameObject.AddComponent<MeshFilter>().SharedMesh = mesh;
            var renderer = gameObject.AddComponent<MeshRenderer>();
            renderer.ShadowCasting = ShadowCasting.Off;
            renderer.ReceiveShadows = false;
            renderer.SharedMaterials = [.. Enumerable.Repeat(material, Math.Max(mesh.SubMeshCount, 1))];
        }

        public void Show(Transform source, float now)
        {
            ShowTime = now;
            gameObject!.Transform.SetPositionAndRotation(source.Position, source.Rotation);
            gameObject.SetActive(true);
        }

        public void SetAlpha(float alpha) => material!.SetFloat(AlphaId, alpha);

        public void Hide() => gameObject.OrNull()?.SetActive(false);

        public void Release()
        {
            DestroyNow(mesh);
            Destroy(material);
            Destroy(gameObject);
        }
    }
}
