using System.Numerics;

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

        private readonly Override<SkinnedMeshRenderer, Mesh?> lowSkin = new(SkinnedMeshRenderer.MeshState);
        private readonly Override<MeshFilter, Mesh?> lowShape = new(MeshFilter.MeshState);
        private Mesh? originalMesh;
        private Mesh? lowMesh;
        private bool useLowMesh;
        private bool refFlag;
        private bool isReported;

        /// <summary>The full mesh's box, seen from the renderer's position.</summary>
        private Bounds measuredBox;
        private float measuredScale;

        /// <summary>False also while a script has set another mesh.</summary>
        public bool IsLowMeshUsed => (lowSkin.IsSet || lowShape.IsSet) && ReferenceEquals(OwnMesh, originalMesh);

        private Mesh? OwnMesh => skinnedMeshRenderer != null ? SkinnedMeshRenderer.MeshState.OwnValue(skinnedMeshRenderer)
            : meshFilter != null ? MeshFilter.MeshState.OwnValue(meshFilter) : null;

        /// <summary>False until the renderer has had something to draw.</summary>
        internal bool IsMeasured => measuredScale > 0f;

        /// <summary>Records the full mesh.</summary>
        public void Initialize()
        {
            if (skinnedMeshRenderer == null && meshFilter == null && renderer != null)
            {
                skinnedMeshRenderer = renderer as SkinnedMeshRenderer;
                meshFilter = renderer.GetComponent<MeshFilter>();
            }
            originalMesh = OwnMesh;
        }

        /// <summary>The world bounds that the full mesh would have now. They were measured once, since a low mesh may be larger or smaller.</summary>
        internal Bounds FullMeshBounds()
        {
            var transform = renderer!.Transform;
            var scales = Vector3.Abs(transform.LossyScale);
            var scale = MathF.Max(scales.X, MathF.Max(scales.Y, scales.Z));
            if (!IsMeasured && renderer.Bounds is var bounds && !bounds.Extents.Equals(Vector3.Zero))
                (measuredScale, measuredBox) = (scale, new Bounds(bounds.Center - transform.Position, bounds.Extents));
            var growth = IsMeasured ? scale / measuredScale : 0f;
            return new Bounds(transform.Position + measuredBox.Center * growth, measuredBox.Extents * growth);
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
            var wasUsed = IsLowMeshUsed;
            if (!useLowMesh)
            {
                lowSkin.Clear();
                lowShape.Clear();
            }

            // Any other mesh, such as that of a costume, is not the one that the low mesh stands for. Nor is none: the part was taken off.
            else if (lowMesh != null && originalMesh != null && ReferenceEquals(OwnMesh, originalMesh))
            {
                if (skinnedMeshRenderer != null)
                    lowSkin.Set(skinnedMeshRenderer, lowMesh);
                else
                    lowShape.Set(meshFilter!, lowMesh);
            }
            else if (lowMesh != null && renderer != null && skinnedMeshRenderer == null && meshFilter == null && !isReported)
            {
                isReported = true;
                Log.Error($"SRPActor UpdateMesh异常 {renderer.Name}");
            }
            return IsLowMeshUsed != wasUsed;
        }
    }
}
