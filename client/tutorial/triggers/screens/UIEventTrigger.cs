/*
 * Compares the name of each GameEventMessage with the one from the script. Despite its name, the
 * input screenName holds the name of a message.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Fires when a UI or navigation message with this name is sent.</summary>
[Unused]
public sealed class UIEventTrigger : TutorialTrigger
{
    [RefersTo(RefersToAttribute.Message)]
    ValueInput<string> screenName;
    string _screenName;

    protected override void Definition()
    {
        base.Definition();
        screenName = ValueInput(nameof(screenName), "");
    }

    /// <summary>
    /// Reads the name once, before the handler is added, so a changed input only counts from the
    /// next Subscribe.
    /// </summary>
    protected override void Subscribe()
    {
        _screenName = _flow.GetValue(screenName);
        Channel.AddHandler<GameEventMessage>(OnGameEvent);
    }

    protected override void Unsubscribe() => Channel.RemoveHandler<GameEventMessage>(OnGameEvent);

    void OnGameEvent(GameEventMessage message)
    {
        if (IsWaiting && message.EventName == _screenName)
            Fire();
    }
}
