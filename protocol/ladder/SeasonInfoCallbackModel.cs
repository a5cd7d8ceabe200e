namespace Korvo.Remote;

/// <summary>The current season of the ladder, with its leagues.</summary>
public sealed class SeasonInfoCallbackModel : RemoteModel
{
    public string seasonId;
    public string SeasonName;
    public string SeasonDescription;
    public string SeasonIcon;
    public long SeasonStart;
    public long SeasonEnd;
    public List<SeasonTierInfoModel> SeasonTiers;
}

/// <summary>A league of the ladder: the ratings for promotion and demotion, and the rewards.</summary>
public sealed class SeasonTierInfoModel
{
    public string TierId;
    public string TierName;
    public string TierDescription;
    public string TierIcon;
    public string PreviousTierId;
    public string NextTierId;
    public string DecorColor;
    public int DemotionElo;
    public int PromotionElo;
    public List<ShortItemDto> PromotionReward;
    public List<ChanceShortItemDto> guaranteedBattleReward;
    public string PossibleBattleReward;
    public string PreviousPossibleBattleReward;
    public List<SeasonRewardModel> EndSeasonReward;
}

public sealed class SeasonRewardModel
{
    public long HighestPlace;
    public long LowestPlace;
    public List<ShortItemDto> Rewards;
}
