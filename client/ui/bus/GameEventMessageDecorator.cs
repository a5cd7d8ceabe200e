namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A UI message that carries an event of the navigation graph under a different name.</summary>
[Unused]
public sealed class GameEventMessageDecorator : UIMessage
{
    public GameEventMessageDecorator(GameEventMessage gameEvent, string messageName)
        : base(messageName) => GameEvent = gameEvent;

    public GameEventMessageDecorator(GameEventMessage gameEvent, string messageName, string[] parameters)
        : base(messageName, parameters) => GameEvent = gameEvent;

    public GameEventMessage GameEvent { get; }
}
