namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Fires when a UI or navigation message with this name is sent. Values after an "@" must match.</summary>
[Unused]
public sealed class GameEventTrigger : TutorialTrigger
{
    [RefersTo(RefersToAttribute.Message)]
    ValueInput<string> gameEventName;
    string _eventName;

    protected override void Definition()
    {
        base.Definition();
        gameEventName = ValueInput(nameof(gameEventName), "");
    }

    protected override void Subscribe()
    {
        _eventName = _flow.GetValue(gameEventName);
        Channel.AddHandler<GameEventMessage>(OnGameEvent);
    }

    protected override void Unsubscribe() => Channel.RemoveHandler<GameEventMessage>(OnGameEvent);

    void OnGameEvent(GameEventMessage message)
    {
        if (IsWaiting && message.EventName == _eventName)
            Fire();
    }
}
