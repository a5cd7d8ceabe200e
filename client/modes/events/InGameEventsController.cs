namespace Korvo.Game.InGameEvents;

using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Opens the popup of an event or offer that wants one, when the main screen is free; but not before the player has done
/// something, for he has not started the game for that.
/// </summary>
public sealed class InGameEventsController(InGameEventsStorage inGameEventsStorage, MainScreenPopupService popups)
    : IPopupServiceSource,
        IInitializable
{
    int _visits;

    public int Order => 0;

    public void Initialize() => popups.AddService(this);

    /// <summary>The main screen is there, at the start or because something else was closed.</summary>
    public void MainScreenShown() => _visits++;

    public bool IsNeedShowPopup() =>
        _visits > 1 && inGameEventsStorage.AllInGameEvents.Exists(shown => shown.IsNeedShowPopup());

    public void OpenPopup() => inGameEventsStorage.AllInGameEvents.Find(shown => shown.IsNeedShowPopup())?.ShowPromo();
}
