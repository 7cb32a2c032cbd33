namespace Generator;

/// <summary>The round stone that the character window's figure stands on; its top is at the origin.</summary>
public static class Dais
{
    public static Model Build()
    {
        var model = new Model("dais") { Finish = Finish.Granite };
        model.Turned(40, (0.74f, -0.2f), (0.74f, -0.14f), (0.66f, -0.12f), (0.66f, -0.07f), (0.7f, -0.05f), (0.7f, -0.015f), (0.68f, 0f), (0f, 0f));
        model.Smooth();
        return model;
    }
}
