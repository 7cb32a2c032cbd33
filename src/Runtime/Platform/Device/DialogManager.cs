/*
 * Shows boxes through a Java class and hands it a listener for each button. When Java reports a
 * pick, the listener posts the button's action to SdkScheduler, so it runs on the main thread and
 * not inside the Java callback.
 */
using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>The device's own message boxes. They are shown at once; the picked button's action runs later.</summary>
[ScriptType]
public static class DialogManager
{
    private static JavaClass Java => field ??= new JavaClass("com.brennik.android.DialogManager");

    [ScriptMember]
    public static void ShowMessage(string? title, [AllowNull] string message, [AllowNull] string buttonLabel, Action? buttonListener) =>
        Java.Call("showMessage", title, message, buttonLabel, new ButtonListener(buttonListener));

    /// <summary>
    /// Two separate listeners tell the buttons apart, since onPick has no argument.
    /// </summary>
    [ScriptMember]
    public static void ShowConfirm(
        string? title, [AllowNull] string message, [AllowNull] string confirmLabel, Action? confirmListener, [AllowNull] string cancelLabel, Action? cancelListener) =>
        Java.Call("showConfirm", title, message, confirmLabel, new ButtonListener(confirmListener), cancelLabel, new ButtonListener(cancelListener));

    /// <summary>
    /// Made even for a null action, so Java gets a listener for each button.
    /// </summary>
    private sealed class ButtonListener(Action? action) : JavaProxy("com.brennik.android.DialogListener")
    {
        private void onPick() => SdkScheduler.PostTask(() => action.Raise());
    }
}
