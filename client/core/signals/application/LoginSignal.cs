namespace Korvo.Core.Signals;

/// <summary>The player is signed in to the game server.</summary>
public sealed class LoginSignal(int userId) : IGameSignal
{
    public readonly int UserId = userId;
}
