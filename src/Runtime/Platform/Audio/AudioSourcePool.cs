/*
 * Keeps freed sources on a stack and hands them out again before it makes new ones. Allocate
 * resets a source and activates it under the using root; Free strips and deactivates it and pushes
 * it for a later Allocate. A caller must not touch a source after freeing it, as another sound may
 * have it by then.
 */
using System.Numerics;

namespace Brennik;

/// <summary>Pools the audio sources of playing sounds.</summary>
[ScriptType]
[method: ScriptMember]
public sealed class AudioSourcePool(Transform usingRoot, Transform cacheRoot)
{
    private readonly Stack<AudioSource> cache = new();

    /// <param name="name">What the source's object is called meanwhile.</param>
    public AudioSource Allocate(string name)
    {
        AudioSource? source;
        // Ends at the first live source or with null once the stack is empty.
        while (cache.TryPop(out source) && source == null)
        {
            // Skip sources that were destroyed with their scene.
        }
        if (source == null)
            source = new GameObject().AddComponent<AudioSource>();
        source.GameObject.Name = name;
        source.Transform.SetParent(usingRoot);
        source.Transform.LocalPosition = Vector3.Zero;
        source.Transform.LocalRotation = Quaternion.Identity;
        source.Transform.LocalScale = Vector3.One;
        source.Loop = false;
        source.GameObject.SetActive(true);
        return source;
    }

    public void Free(AudioSource source)
    {
        if (source == null)
            return;
        source.GameObject.Name = "Free Audio Source";
        source.Transform.SetParent(cacheRoot);
        // An idle source would otherwise keep its last clip and mixer group referenced.
        source.Clip = null;
        source.MixerGroup = null;
        source.GameObject.SetActive(false);
        source.GameObject.Free();
        cache.Push(source);
    }
}
