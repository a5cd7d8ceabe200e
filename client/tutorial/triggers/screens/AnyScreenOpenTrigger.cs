/*
 * Listens for ViewShowMessage and reacts to the one with isStarted set, so the script may continue
 * before the window has finished opening.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;

/// <summary>Fires when any window starts to open.</summary>
public sealed class AnyScreenOpenTrigger : TutorialTrigger
{
    protected override void Subscribe() => Channel.AddHandler<ViewShowMessage>(OnViewShow);

    protected override void Unsubscribe() => Channel.RemoveHandler<ViewShowMessage>(OnViewShow);

    void OnViewShow(ViewShowMessage message)
    {
        if (IsWaiting && message.isStarted)
            Fire();
    }
}
