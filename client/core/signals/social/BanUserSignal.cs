namespace Korvo.Core.Signals;

/// <summary>A moderator keeps somebody from writing for a while.</summary>
public sealed class BanUserSignal(int loginId, int seconds) : IGameSignal
{
    public int LoginId => loginId;
    public int Seconds => seconds;
}
