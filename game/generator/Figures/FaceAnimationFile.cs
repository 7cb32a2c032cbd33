using System.Globalization;

namespace Generator;

/// <summary>Writes the data from which the face shader animates a face: one looping clip in which it blinks.</summary>
public static class FaceAnimationFile
{
    private const int FramesPerSecond = 8, FrameCount = 28, BlinkFrame = 20, TexelsPerMatrix = 3;

    /// <summary>The height of a closed eye as a fraction of an open one.</summary>
    private const float ClosedEye = 0.12f;

    /// <param name="joints">The joints of the face's skin; the first is at the origin of its mesh.</param>
    public static void Save(string path, Joint[] joints)
    {
        var origin = joints[0].Position;
        var bindPoses = joints.Select(joint => Matrix(origin - joint.Position, 1f));
        var frames = Enumerable.Range(0, FrameCount).Select(frame => string.Join(" ", joints.Select(joint =>
            Matrix(joint.Position - origin, frame == BlinkFrame && joint.Name.EndsWith("Eye", StringComparison.Ordinal) ? ClosedEye : 1f))));
        File.WriteAllText(path, $$"""
            // Made by the generator. The bones are: {{string.Join(", ", joints.Select(joint => joint.Name))}}.
            {
              "class": "SrpEngine.PinchFace.AnimData", "skinWeights": 4, "boneCount": {{joints.Length}},
              "bindPoses": [{{string.Join(" ", bindPoses)}}],
              "animClipDatas": [{
                "animName": "idle", "frameRate": {{FramesPerSecond}}, "frameLength": {{FrameCount}}, "isLooping": true,
                "size": { "x": {{joints.Length * TexelsPerMatrix}}, "y": {{FrameCount}} },
                "bonesTRS": [
                  {{string.Join("\n      ", frames)}}
                ],
              }],
            }

            """);
    }

    private static string Matrix(Vector3 position, float height) =>
        string.Create(CultureInfo.InvariantCulture, $"[1,0,0,0,0,{height},0,0,0,0,1,0,{position.X:0.###},{position.Y:0.###},{position.Z:0.###},1],");
}
