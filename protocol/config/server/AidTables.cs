namespace Korvo.Protocol;

/// <summary>What only the server knows about aid within clans.</summary>
public sealed class AidTables
{
    /// <summary>So many credits a day a player has for each of his levels.</summary>
    public int CreditsForLevel;
}
