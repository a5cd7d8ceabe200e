namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Only the town celebrates a new level. One that was reached elsewhere is announced again when the player is back.</summary>
public sealed class LevelUpReminder : IInitializable, IDisposable
{
    public void Initialize() => Channel.Add<EnterNodeMessage>(OnEnterNode);
    public void Dispose() => Channel.Remove<EnterNodeMessage>(OnEnterNode);

    static void OnEnterNode(EnterNodeMessage message)
    {
        if (message is { isStarted: false, Node.Name: "TownScreenNode" } && GameEventBuffer.Has(PLAYER_LEVEL_UP)) GameEventMessage.SendEvent(PLAYER_LEVEL_UP);
    }
}
