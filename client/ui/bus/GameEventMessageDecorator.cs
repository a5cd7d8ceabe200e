namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A message that carries an event of the navigation graph under a name of its own.</summary>
[Unused]
public sealed class GameEventMessageDecorator : UIMessage
{
    public GameEventMessageDecorator(GameEventMessage gameEvent, string messageName)
        : base(messageName) => GameEvent = gameEvent;

    public GameEventMessageDecorator(GameEventMessage gameEvent, string messageName, string[] parameters)
        : base(messageName, parameters) => GameEvent = gameEvent;

    public GameEventMessage GameEvent { get; }
}
