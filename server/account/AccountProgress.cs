namespace Korvo.LocalServer;

/// <summary>How far the player has come, as far as the client is not told all of it.</summary>
public sealed class AccountProgress
{
    /// <summary>Decides which content packs the client needs.</summary>
    public int Stage;
}
