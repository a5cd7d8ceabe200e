namespace Korvo.Protocol;

/// <summary>What only the server knows about investments.</summary>
public sealed class InvestmentTables
{
    /// <summary>How many members of a clan have to finish a level before it counts once more for all of them.</summary>
    public int MembersForOne;
}
