namespace Korvo.UI;

using Korvo.Core.DataProvider;

/// <summary>Tells the player something short without opening a window.</summary>
[DataRoot("Notifications")]
public sealed class NotificationController
{
    readonly Queue<NotificationData> _waiting = [];
    NotificationSpawner _spawner;

    /// <summary>The toast on the screen; they come one at a time.</summary>
    public NotificationData CurrentNotification { get; private set; }

    /// <summary>What was asked for before there was a place to show it has waited until now.</summary>
    public void SetSpawner(NotificationSpawner spawner)
    {
        _spawner = spawner;
        ShowNext();
    }

    /// <summary>A text that is shown or waiting already does not come a second time.</summary>
    public void ShowNotification(NotificationData notification)
    {
        var same = _waiting.Prepend(CurrentNotification).FirstOrDefault(known => known != null && known.Text == notification.Text);
        if (same == null)
        {
            _waiting.Enqueue(notification);
            if (CurrentNotification == null) ShowNext();
        }
        else if (same.IsCanStack)
        {
            same.IncreaseStackCount();
            if (same == CurrentNotification) _spawner.UpdateCurrent(same);
        }
    }

    void ShowNext()
    {
        CurrentNotification = _spawner && _waiting.TryDequeue(out var next) ? next : null;
        if (CurrentNotification != null) _spawner.CreateNotification(CurrentNotification, ShowNext);
    }
}
