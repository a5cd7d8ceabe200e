namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Continues at True if a window is completely open, and not while it opens or closes.</summary>
public sealed class IsScreenOpened : ScriptNode
{
    [RefersTo(RefersToAttribute.View)]
    ValueInput<string> ScreenName;

    protected override void Definition()
    {
        ScreenName = ValueInput(nameof(ScreenName), "");
        StepExit yes = StepExit("True");
        StepExit no = StepExit("False");
        StepEntry("EnterPort", flow => IsOpen(View.Find(flow.GetValue(ScreenName))) ? yes : no);
    }

    static bool IsOpen(View view)
    {
        if (!view)
            return false;
        var window = view.GetComponent<BaseWindow>();
        return window == null ? view.IsActiveAndEnabled : window.ViewState == ViewState.Visible;
    }
}
