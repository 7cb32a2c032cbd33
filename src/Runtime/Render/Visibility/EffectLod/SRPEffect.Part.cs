/*
 * Keeps the test results of one list entry, along with the means to hide its renderer and to undo
 * that. UpdateRendererActive calls Hide or Show once the tests are weighed. Hide records the
 * renderer and the stop mode it acted on, and both methods answer whether anything changed, from
 * which the caller picks its cost.
 */
namespace SrpEngine.Modules;

public sealed partial class SRPEffect
{
    /// <summary>What the tests have decided about one entry of the list.</summary>
    private sealed class Part
    {
        private readonly Override<Renderer, Views> hidden = new(Renderer.HiddenState);
        private readonly Override<ParticleSystem, ParticleHalt> halted = new(ParticleSystem.HaltState);
        private Renderer? target;
        private bool isStopped;

        /// <summary>A bit for each test that it passed.</summary>
        public int Passed { get; set; } = AllTestsPassed;

        /// <returns>Whether anything changed.</returns>
        public bool Hide(Renderer renderer, bool isStopped)
        {
            // The list is public and an entry's renderer can be replaced, so the renderer is
            // compared as well as the mode.
            if (hidden.IsSet && ReferenceEquals(target, renderer) && this.isStopped == isStopped)
                return false;
            (target, this.isStopped) = (renderer, isStopped);
            hidden.Set(renderer, Views.All);
            var particles = renderer.GetComponent<ParticleSystem>();
            if (particles != null && (isStopped || IsPausable(particles)))
                halted.Set(particles, isStopped ? ParticleHalt.Mute : ParticleHalt.Pause);
            else
                halted.Clear();
            return true;
        }

        /// <returns>Whether anything changed.</returns>
        public bool Show()
        {
            if (!hidden.IsSet)
                return false;
            hidden.Clear();
            halted.Clear();
            target = null;
            return true;
        }

        /// <summary>
        /// Decides the pause case alone: a hidden Automatic system that doesn't loop gets no halt,
        /// whereas a stopped one is muted in any mode.
        /// </summary>
        private static bool IsPausable(ParticleSystem particles) =>
            particles.CullingMode == ParticleCullingMode.Pause || (particles.CullingMode == ParticleCullingMode.Automatic && particles.Loop);
    }
}
