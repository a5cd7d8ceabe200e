namespace Korvo.Core.Signals;

/// <summary>A moderator bans a player from the chat.</summary>
public sealed class BanUserSignal(int loginId, int seconds) : IGameSignal
{
    public int LoginId => loginId;
    public int Seconds => seconds;
}
