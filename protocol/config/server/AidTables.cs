namespace Korvo.Protocol;

/// <summary>The server's own rules for requests for items within a clan.</summary>
public sealed class AidTables
{
    /// <summary>The player's daily credits for such requests, for each of his levels.</summary>
    public int CreditsForLevel;
}
