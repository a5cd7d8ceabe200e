namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>
/// The navigation or the interface has sent a message of that name, with all that stands behind an at sign.
/// </summary>
[Unused]
public sealed class GameEventTrigger : TutorialTrigger
{
    [Names(NamesAttribute.Message)]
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
        Channel.Add<GameEventMessage>(OnGameEvent);
    }

    protected override void Unsubscribe() => Channel.Remove<GameEventMessage>(OnGameEvent);

    void OnGameEvent(GameEventMessage message)
    {
        if (_isExecuted && message.EventName == _eventName)
            Fire();
    }
}
