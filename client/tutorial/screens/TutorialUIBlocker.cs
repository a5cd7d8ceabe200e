namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>One button over the whole interface: a tutorial waits for the player's tap, wherever it lands.</summary>
public sealed class TutorialUIBlocker : BaseWindow
{
    [Authored("button")]
    Button _blockButton;

    public static event Action<TutorialUIBlocker> UIBlockerShowed;

    public Button Button => _blockButton;

    public override void PrepareShow()
    {
        base.PrepareShow();
        EngineConsole.WriteWarning("Show");
        UIBlockerShowed?.Invoke(this);
    }

    public void Hide()
    {
        EngineConsole.WriteWarning("Hide");
        View.Dismiss(ViewName, instant: true);
    }

    public override bool HandleBackButton() => false;
}
