namespace Korvo.Protocol;

/// <summary>The server's own rules for clan investments.</summary>
public sealed class InvestmentTables
{
    /// <summary>How many members must complete a level for the whole clan to get its bonus once more.</summary>
    public int MembersForOne;
}
