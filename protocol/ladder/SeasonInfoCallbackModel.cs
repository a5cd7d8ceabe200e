namespace Korvo.Remote;

/// <summary>The present season of the ladder, with its leagues.</summary>
public sealed class SeasonInfoCallbackModel : RemoteModel
{
    public string seasonId,
        SeasonName,
        SeasonDescription,
        SeasonIcon;
    public long SeasonStart,
        SeasonEnd;
    public List<SeasonTierInfoModel> SeasonTiers;
}

/// <summary>A league: when one rises and falls, and what it gives.</summary>
public sealed class SeasonTierInfoModel
{
    public string TierId,
        TierName,
        TierDescription,
        TierIcon,
        PreviousTierId,
        NextTierId,
        DecorColor;
    public int DemotionElo,
        PromotionElo;
    public List<ShortItemDto> PromotionReward;
    public List<ChanceShortItemDto> guaranteedBattleReward;
    public string PossibleBattleReward,
        PreviousPossibleBattleReward;
    public List<SeasonRewardModel> EndSeasonReward;
}

public sealed class SeasonRewardModel
{
    public long HighestPlace,
        LowestPlace;
    public List<ShortItemDto> Rewards;
}
