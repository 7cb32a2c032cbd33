namespace SrpEngine.Modules;

public sealed partial class SRPActor
{
    /// <summary>One renderer of the model and its low mesh. A skinned low mesh uses the same bones as the full one.</summary>
    [Saved]
    public sealed class LODItem
    {
        public Renderer? renderer;

        /// <summary>Where the mesh is set; if both are left out, they are taken from the renderer.</summary>
        public SkinnedMeshRenderer? skinnedMeshRenderer;

        /// <inheritdoc cref="skinnedMeshRenderer"/>
        public MeshFilter? meshFilter;

        /// <summary>The relative screen height below which the low mesh may show; the largest of a model's items counts.</summary>
        public float screenSize;
        public string lodBundleName = "";
        public string lodAssetName = "";
        public string lodSubAssetName = "";

        /// <summary>Items with equal keys share one low mesh.</summary>
        public uint key;

        private Mesh? originalMesh;
        private Mesh? lowMesh;
        private bool useLowMesh;
        private bool refFlag;

        public bool IsLowMeshUsed { get; private set; }

        private Mesh? CurrentMesh => skinnedMeshRenderer != null ? skinnedMeshRenderer.SharedMesh : meshFilter.OrNull()?.SharedMesh;

        /// <summary>Records the full mesh and returns the renderer's bounds.</summary>
        public Bounds Initialize()
        {
            if (skinnedMeshRenderer == null && meshFilter == null && renderer != null)
            {
                skinnedMeshRenderer = renderer as SkinnedMeshRenderer;
                meshFilter = renderer.GetComponent<MeshFilter>();
            }
            originalMesh = CurrentMesh;
            return renderer != null ? renderer.Bounds : default;
        }

        /// <summary>Restores the full mesh and releases the low one.</summary>
        public void Dispose()
        {
            SetUseLowMesh(false);
            lowMesh = null;
            if (!refFlag)
                return;
            refFlag = false;
            Actors.Instance.ActorMeshPool.RemoveRef(key);
        }

        public void AddLowMeshRef()
        {
            if (refFlag)
                return;
            refFlag = true;
            Actors.Instance.ActorMeshPool.AddRef(key);
        }

        public void SetLowMesh(Mesh? mesh)
        {
            lowMesh = mesh;
            UpdateMesh();
        }

        /// <returns>Whether the mesh was swapped.</returns>
        public bool SetUseLowMesh(bool use)
        {
            useLowMesh = use;
            return UpdateMesh();
        }

        private bool UpdateMesh()
        {
            if (useLowMesh == IsLowMeshUsed || (useLowMesh && lowMesh == null))
                return false;

            // Any other mesh, such as that of a costume, is not the one that the low mesh stands for, and stays.
            var isReplaced = CurrentMesh != null && CurrentMesh != originalMesh && CurrentMesh != lowMesh;
            IsLowMeshUsed = useLowMesh && !isReplaced;
            if (isReplaced)
                return false;
            UpdateMesh(useLowMesh ? lowMesh : originalMesh);
            return true;
        }

        private void UpdateMesh(Mesh? mesh)
        {
            if (skinnedMeshRenderer != null)
                skinnedMeshRenderer.SharedMesh = mesh;
            else if (meshFilter != null)
                meshFilter.SharedMesh = mesh;
            else if (renderer != null && !renderer.IsDying)
                Log.Error($"SRPActor UpdateMesh异常 {renderer.Name}");
        }
    }
}
