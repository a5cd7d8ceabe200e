namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>The layer on which <see cref="NotificationController"/> shows its toasts and warnings.</summary>
public sealed class NotificationSpawner : BaseNotificationSpawner
{
    [Inject]
    void Register(SpecialReactiveProperty<NotificationSpawner> holder) => holder.Value = this;
}
