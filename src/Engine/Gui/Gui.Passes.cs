using System.Numerics;

namespace Engine;

// Who is called, and when.
public static partial class Gui
{
    /// <summary>Raised for each GUI event after the components' callbacks, for those who aren't components.</summary>
    [ScriptMember]
    public static event Action? Pass;

    /// <summary>Why the callbacks run at the moment.</summary>
    [ScriptMember]
    public static GuiEvent Event { get; private set; }

    /// <summary>Runs the callbacks for everything that the user did and then to draw, and draws.</summary>
    internal static void Run() => Run(Display.IsOpen ? Display.Screen : null);

    internal static void Run(RenderTexture? target)
    {
        foreach (ref readonly var happened in Input.Events)
        {
            switch (happened.Kind)
            {
                case InputKind.ButtonDown when happened.Button == PointerButton.Left:
                case InputKind.TouchDown when happened.Finger == 0:
                    RunPass(GuiEventKind.PointerDown, happened.Position);
                    break;
                case InputKind.ButtonUp when happened.Button == PointerButton.Left:
                case InputKind.TouchUp when happened.Finger == 0:
                    RunPass(GuiEventKind.PointerUp, happened.Position);
                    // Whoever held it may be gone.
                    heldId = 0;
                    break;
                case InputKind.Wheel:
                    RunPass(GuiEventKind.Wheel, Input.PointerPosition);
                    break;
                case InputKind.KeyDown:
                    RunPass(GuiEventKind.KeyDown, Input.PointerPosition, happened.Key);
                    break;
                case InputKind.KeyUp:
                    RunPass(GuiEventKind.KeyUp, Input.PointerPosition, happened.Key);
                    break;
            }
        }
        RunPass(GuiEventKind.Repaint, Input.TouchCount > 0 ? Input.GetTouch(0).Position : Input.PointerPosition);
        if (!ReferenceEquals(target, null))
            GuiDrawing.Draw(target);
    }

    private static void RunPass(GuiEventKind kind, Vector2 pointer, Key key = Key.None)
    {
        Event = new GuiEvent(kind, key, new Vector2(pointer.X, Screen.Height - pointer.Y));
        Matrix = Matrix4.Identity;
        Color = Color.White;
        lastId = 0;
        CallbackList.Gui.Raise(Behaviour.GuiPass);
        Events.Raise(Pass);
    }
}
