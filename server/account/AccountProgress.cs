namespace Korvo.LocalServer;

/// <summary>The part of the player's progress that only the server stores.</summary>
public sealed class AccountProgress
{
    /// <summary>Decides which content packs the client needs.</summary>
    public int Stage;
}
