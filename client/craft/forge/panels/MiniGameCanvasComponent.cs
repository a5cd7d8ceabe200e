/*
 * Shows and hides the panels only through the alpha of one canvas group, deactivating no object.
 */
namespace Korvo.MiniGame;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Shows the panels of the forge during a run.</summary>
public sealed class MiniGameCanvasComponent : Component
{
    [Authored("panels")]
    CanvasGroup UIparent;

    /// <summary>
    /// Enabling hides the panels, so StartMiniGame must come after it.
    /// </summary>
    protected override void OnEnabled() => FinishMiniGame();

    public void StartMiniGame() => UIparent.Alpha = 1;

    public void FinishMiniGame() => UIparent.Alpha = 0;

    [Unused]
    public void FinishMiniGame(MiniGameCancelEvent signal) => FinishMiniGame();
}
