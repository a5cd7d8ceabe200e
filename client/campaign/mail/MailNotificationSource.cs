/*
 * Keeps the last reported mail state as a flag and rebuilds the badge list from it. MailController
 * sends the signal after its periodic check and when all mail notifications are read. There is at
 * most one badge, however many letters are unread.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;

/// <summary>Shows a badge on the mailbox while there are unread letters.</summary>
public sealed class MailNotificationSource : NotificationSource
{
    readonly GameMessenger _gameMessenger;
    readonly UIMessenger _uiMessenger;
    bool _isHaveNotViewed;

    public MailNotificationSource(GameMessenger gameMessenger, UIMessenger uiMessenger)
    {
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
        gameMessenger.Subscribe<NotViewedMailsUpdatedSignal>(OnUpdated);
    }

    public override void Dispose() => _gameMessenger.Unsubscribe<NotViewedMailsUpdatedSignal>(OnUpdated);

    public override void RecreateNotification()
    {
        _notifications.Clear();
        if (_isHaveNotViewed)
            _notifications.Add(Create(NotificationBadgeType.MAIL, hierarchy: ""));
    }

    void OnUpdated(NotViewedMailsUpdatedSignal signal)
    {
        // The flag must be set first, because RecreateNotification reads it to decide whether to
        // add the badge.
        _isHaveNotViewed = signal.IsHaveNotViewed;
        RecreateNotification();
        ExecuteUpdate();
        _uiMessenger.Raise(GameEvents.NOTIFICATION_BADGE_UPDATED); // for templates
    }
}
