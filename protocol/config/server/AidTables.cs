namespace Korvo.Protocol;

/// <summary>What only the server knows about aid within clans.</summary>
public sealed class AidTables
{
    /// <summary>The credits that a player has each day, for each of his levels.</summary>
    public int CreditsForLevel;
}
