/*
 * Runs the GUI callbacks once for each input event that concerns them, then again to repaint while
 * something is stale. Dispatch turns an input into an event and keeps the held control, the focus
 * and the modifiers in step with it; RunPass resets the state of a pass, runs component callbacks,
 * listeners and the modal GUI in that order, and solves the layout. Passes lean on their
 * predecessors: the hovered window comes from the windows shown last time. Focus and closed
 * windows are settled only after the last repaint, because an input pass may skip part of the GUI.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

// Turns the input events of a frame into GUI passes.
internal sealed partial class GuiContext
{
    /// <summary>Controls use the rectangles of the previous pass, so a changed layout takes further repaints to settle.</summary>
    private const int MaxRepaints = 3;

    /// <summary>The window that <see cref="Gui.Modal"/> draws in; it covers the screen.</summary>
    private const int ModalId = int.MinValue;

    /// <summary>
    /// By exception message, the frame in which it last occurred.
    /// </summary>
    private readonly Dictionary<string, long> lastFrameOfError = [];
    private bool isShiftDown;
    private bool isControlDown;
    /// <summary>
    /// The focus at the end of the previous Run, by which UpdateFocus notices that another field
    /// has taken it.
    /// </summary>
    private int focusBefore;

    public void Run(RenderTexture? target)
    {
        foreach (ref readonly var inputEvent in Input.GuiEvents)
            Dispatch(inputEvent);
        var pointer = Input.TouchCount > 0 ? Input.GetTouch(0).Position : Input.PointerPosition;
        IsRepaintStale = true;
        for (var i = 0; i < MaxRepaints && IsRepaintStale; i++)
        {
            // Cleared before the pass, so that only a change made during it asks for another
            // repaint.
            IsRepaintStale = false;
            Painter.BeginRepaint();
            RunPass(MakeEvent(GuiEventKind.Repaint, pointer));
        }
        UpdateFocus();
        ForgetClosedWindows();
        if (target != null)
            Painter.Draw(target);
    }

    /// <summary>Runs GUI code. An exception ends only that code, and one that recurs in every frame is logged once.</summary>
    public void Guarded<T>(Action<T> callback, T argument)
    {
        // Taken before the call, so that regions, matrix and colour that the callback leaves
        // changed are undone even if it throws.
        var (depth, matrix, color) = (Depth, Matrix, Color);
        try
        {
            callback(argument);
        }
        catch (Exception e)
        {
            Report(e, argument as EngineObject);
        }
        PopTo(depth);
        (Matrix, Color) = (matrix, color);
    }

    private void Dispatch(in InputEvent input)
    {
        // Other buttons and further fingers neither press, drag nor release a control.
        var isPrimary = input.Button == PointerButton.Left && input.Finger == 0;
        switch (input.Kind)
        {
            case InputKind.ButtonDown or InputKind.TouchDown when isPrimary:
                // The text field under the pointer, if any, takes the focus in this pass.
                HeldId = FocusId = 0;
                RunPass(MakeEvent(GuiEventKind.PointerDown, input.Position));
                break;
            // With nothing held, a move needs no pass: the repaint of this frame updates the
            // hover.
            case InputKind.PointerMove or InputKind.TouchMove when isPrimary && HeldId != 0:
                RunPass(MakeEvent(GuiEventKind.PointerDrag, input.Position));
                break;
            case InputKind.ButtonUp or InputKind.TouchUp when isPrimary:
                RunPass(MakeEvent(GuiEventKind.PointerUp, input.Position));
                // Cleared only after the pass, because Click compares it with its own id there.
                // This also lets go of a control that is no longer called.
                HeldId = 0;
                break;
            case InputKind.Wheel:
                RunPass(MakeEvent(GuiEventKind.Wheel, Input.PointerPosition) with { Wheel = input.Wheel });
                break;
            case InputKind.KeyDown or InputKind.KeyUp:
                var isDown = input.Kind == InputKind.KeyDown;
                // Comes before MakeEvent, so that the event of a pressed Shift key already has
                // Shift set.
                TrackModifier(input.Key, isDown);
                RunPass(MakeEvent(isDown ? GuiEventKind.KeyDown : GuiEventKind.KeyUp, Input.PointerPosition) with { Key = input.Key });
                break;
            case InputKind.Text when FocusId != 0:
                RunPass(MakeEvent(GuiEventKind.Text, Input.PointerPosition) with { Text = input.Text });
                break;
            case InputKind.FocusLost or InputKind.TouchCancel:
                // No pass runs, so a held button is let go without a click, and a modifier can't
                // stay down for want of its key-up.
                isShiftDown = isControlDown = false;
                HeldId = 0;
                break;
        }
    }

    // The polled key state is that of the end of the frame, which misses a shortcut typed within one slow frame.
    private void TrackModifier(Key key, bool isDown)
    {
        if (key is Key.LeftShift or Key.RightShift)
            isShiftDown = isDown;
        else if (key is Key.LeftControl or Key.RightControl)
            isControlDown = isDown;
    }

    /// <summary>
    /// Input counts y from the bottom, the GUI from the top: on a screen 1080 high, y = 1000
    /// becomes 80.
    /// </summary>
    private GuiEvent MakeEvent(GuiEventKind kind, Vector2 pointer) =>
        new(kind, Key.None, new Vector2(pointer.X, Screen.Height - pointer.Y)) { Shift = isShiftDown, Control = isControlDown };

    private void RunPass(GuiEvent guiEvent)
    {
        Event = guiEvent;
        HoveredWindow = null;
        // The list still holds the windows of the previous pass, lowest first, so the last match
        // is the topmost.
        foreach (var window in shownWindows)
        {
            if (window.ScreenRect.Contains(guiEvent.Pointer))
                HoveredWindow = window;
        }
        shownWindows.Clear();
        // Input passes keep the rectangles, so Covers goes by the latest repaint.
        if (IsRepaint)
            solids.Clear();
        areaCount = 0;
        IsWheelUsed = IsFocusAlive = false;
        (Matrix, Color) = (Matrix4.Identity, Color.White);

        var screen = new Rect(0f, 0f, Screen.Width, Screen.Height);
        screenRoot.Begin(GuiLayoutKind.Vertical, GuiStyle.None, default);
        Region = new GuiRegion { Clip = screen, Group = screenRoot };
        // While the input is modal, this GUI is still painted but sees no input events.
        if (IsRepaint || !Input.IsModal)
        {
            CallbackList.Gui.Raise(static component => Gui.Context.RunCallback(component.InstanceId, Behaviour.GuiPass, component));
            foreach (var listener in Delegate.EnumerateInvocationList(Gui.PassListeners))
                RunCallback(RuntimeHelpers.GetHashCode(listener), static call => call(), listener);
        }
        // The input that has opened it isn't for it.
        if (Gui.Modal is { } modal && (IsRepaint || Input.IsModal))
        {
            // Shown last, it lies above the other windows and is the hovered one in the next pass,
            // so IsOver is then false for controls outside it.
            var window = ShowWindow(ModalId, out var layer);
            window.ScreenRect = screen;
            Region = Region with { Window = window, Layer = layer };
            RunCallback(ModalId, static call => call(), modal);
        }
        if (screenRoot.Count > 0)
            GuiLayoutSolver.Solve(this, screenRoot, screen.Size, fitsContent: false);
    }

    private void RunCallback<T>(int scope, Action<T> callback, T argument)
    {
        Ids = (scope, 0);
        Guarded(callback, argument);
    }

    /// <summary>
    /// Goes by the last repaint: a field not called there loses the focus. A text input is begun
    /// when the focus moves to another field or when TextInput.Current is no longer the one begun
    /// here.
    /// </summary>
    private void UpdateFocus()
    {
        if (!IsFocusAlive)
            FocusId = 0;
        if (FocusId == 0)
        {
            TextInput?.End();
            TextInput = null;
        }
        else if (FocusId != focusBefore || TextInput != TextInput.Current)
            TextInput = TextInput.Begin();
        focusBefore = FocusId;
    }

    private void ForgetClosedWindows()
    {
        foreach (var (id, window) in windows)
        {
            // A Dictionary allows removal during enumeration. A window that returns later gets a
            // new GuiWindow.
            if (!shownWindows.Contains(window))
                windows.Remove(id);
        }
    }

    private void Report(Exception exception, EngineObject? source)
    {
        // An error last seen in frame 12 is forgotten by a report in frame 14, as 12 < 13, and
        // logged anew; one seen in frame 13 stays silent.
        foreach (var (cause, frame) in lastFrameOfError)
        {
            if (frame < Time.FrameCount - 1)
                lastFrameOfError.Remove(cause);
        }
        if (!lastFrameOfError.ContainsKey(exception.Message))
            Log.Exception(exception, source);
        lastFrameOfError[exception.Message] = Time.FrameCount;
    }
}
