namespace Korvo.LocalServer;

/// <summary>What the server alone keeps of how far the player has come.</summary>
public sealed class AccountProgress
{
    /// <summary>Decides which content packs the client needs.</summary>
    public int Stage;
}
