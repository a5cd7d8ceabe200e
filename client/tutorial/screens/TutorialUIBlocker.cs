namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>A button over the whole UI, with which a tutorial waits for a tap anywhere on the screen.</summary>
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
        View.RequestHide(ViewName, instant: true);
    }

    public override bool HandleBackButton() => false;
}
