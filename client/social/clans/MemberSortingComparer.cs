/*
 * Orders clan members for MyClanEntity.SortMembers, which sets SortingIndex just before it sorts.
 */
namespace Korvo.Social;

/// <summary>Sorts members by the selected value, the highest first.</summary>
public sealed class MemberSortingComparer : IComparer<ClanMemberEntity>
{
    public MembersSortingEnum SortingIndex;

    /// <summary>
    /// The operands are swapped: 50 against 80 compares 80 to 50, which is positive, so 80 comes
    /// first.
    /// </summary>
    public int Compare(ClanMemberEntity one, ClanMemberEntity other) =>
        GetSortValue(other).CompareTo(GetSortValue(one));

    /// <summary>
    /// SQUAD_RATING and any undefined number cast from int both end in the last arm.
    /// </summary>
    long GetSortValue(ClanMemberEntity member) =>
        SortingIndex switch
        {
            MembersSortingEnum.TOTAL_HELP => member.HonorPoints,
            MembersSortingEnum.TOTAL_BOSS_DAMAGE => member.InflictedWounds,
            MembersSortingEnum.TOTAL_INVESTED => member.TotalInvested,
            _ => member.SquadRating,
        };
}

public enum MembersSortingEnum
{
    SQUAD_RATING = 0,
    TOTAL_HELP = 1,
    TOTAL_BOSS_DAMAGE = 2,
    TOTAL_INVESTED = 3,
}
