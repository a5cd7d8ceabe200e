namespace Korvo.Remote;

/// <summary>The names of pushed events that are too frequent to be logged one by one.</summary>
public static class RemoteEventsName
{
    public static readonly string Callback = nameof(RemoteEventName.callback);
    public static readonly string Battle = nameof(RemoteEventName.battle);
    public static readonly string BattlePrivate = nameof(RemoteEventName.battle_private);
}
