namespace Korvo.Protocol;

/// <summary>The server's own rules for clan investments.</summary>
public sealed class InvestmentTables
{
    /// <summary>The number of members who must complete a level for each bonus that the whole clan gets.</summary>
    public int MembersForOne;
}
