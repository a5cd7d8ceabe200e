namespace Korvo.Game.InGameEvents;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Opens the popup of an event or offer that needs to be shown, when the main screen is free.</summary>
public sealed class InGameEventsController(InGameEventsStorage inGameEventsStorage, MainScreenPopupService popups)
    : IPopupServiceSource,
        IInitializable
{
    public int Order => 0;

    public void Initialize() => popups.AddService(this);

    public bool IsNeedShowPopup() => inGameEventsStorage.AllInGameEvents.Exists(shown => shown.IsNeedShowPopup());

    public void OpenPopup() => inGameEventsStorage.AllInGameEvents.Find(shown => shown.IsNeedShowPopup())?.ShowPromo();
}
