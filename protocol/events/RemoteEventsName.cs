namespace Korvo.Remote;

/// <summary>The pushed events that arrive too often, or too regularly, to be counted one by one.</summary>
public static class RemoteEventsName
{
    public static readonly string Callback = nameof(RemoteEventName.callback);
    public static readonly string Battle = nameof(RemoteEventName.battle);
    public static readonly string BattlePrivate = nameof(RemoteEventName.battle_private);
}
