namespace Korvo.Game.InGameEvents;

using Korvo.Engine;
using Korvo.Game.Mail;
using Korvo.UI;

/// <summary>
/// Opens the popup of an event or offer that wants one, when the main screen is free; but not before the player has done
/// something, for he has not started the game for that, nor while he is about to open a letter with a gift. After each
/// popup that has opened by itself he does something else first.
/// </summary>
public sealed class InGameEventsController(
    InGameEventsStorage inGameEventsStorage,
    MainScreenPopupService popups,
    MailStorage mailStorage
) : IPopupServiceSource, IInitializable
{
    /// <summary>Seconds for which a new letter comes first. Whoever never reads any hears the news all the same.</summary>
    const int TimeToRead = 600;

    int _visits;

    public int Order => 0;

    public void Initialize()
    {
        popups.AddService(this);
        popups.OnPopupOpened += () => _visits = 0;
    }

    /// <summary>The main screen is there, at the start or because something else was closed.</summary>
    public void MainScreenShown() => _visits++;

    public bool IsNeedShowPopup() =>
        _visits > 1
        && !mailStorage.Mails.Exists(IsAboutToBeRead)
        && inGameEventsStorage.AllInGameEvents.Exists(shown => shown.IsNeedShowPopup());

    public void OpenPopup() => inGameEventsStorage.AllInGameEvents.Find(shown => shown.IsNeedShowPopup())?.ShowPromo();

    static bool IsAboutToBeRead(MailData letter) =>
        letter is { IsViewed: false, IsRewardExists: true, TimeSinceArrival: < TimeToRead };
}
