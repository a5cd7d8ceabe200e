namespace Korvo.Game.Ladder;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>One league of the season: its rating limits, appearance and rewards.</summary>
public sealed class LadderLeague
{
    const int POSSIBLE_REWARD_COUNT = 6;

    readonly SeasonTierInfoModel _leagueData;
    readonly LadderSeasonData _season;
    readonly ItemFactory _itemFactory;
    readonly ItemHelper _itemHelper;
    readonly PvPLeagueTierSettings _clientConfig;

    public LadderLeague(
        SeasonTierInfoModel leagueData,
        LadderSeasonData season,
        ItemFactory itemFactory,
        ItemHelper itemHelper,
        SpecialReactiveProperty<UISettings> settings
    )
    {
        _leagueData = leagueData;
        _season = season;
        _itemFactory = itemFactory;
        _itemHelper = itemHelper;
        _clientConfig = settings.Value?.GetLeagueConfig(leagueData.TierId);
        PossibleRewardRawData = leagueData.PossibleBattleReward;
        GuranteedRewards = ItemBase.CreateItems(itemFactory, leagueData.guaranteedBattleReward);
        PreviousRecipes = [.. ParseRewards(leagueData.PreviousPossibleBattleReward, "recipe").OfType<ShortCraftItem>()];

        // The keywords of ChestLoot. Coins with the keyword "gold" are shown separately from materials.
        PossibleRecipes = ParseRewards(PossibleRewardRawData, "recipe");
        PossibleArtifacts = ParseRewards(PossibleRewardRawData, "item");
        PossibleArtifacts.Sort();
        PossibleResources = ParseRewards(PossibleRewardRawData, "coin");
        PossibleGold = ParseRewards(PossibleRewardRawData, "gold");
        AllPossibleRewards = [.. PossibleRecipes, .. PossibleArtifacts, .. PossibleResources, .. PossibleGold];

        // The minimum starts at the highest rarity, and the maximum at the lowest.
        foreach (var gear in PossibleArtifacts.OfType<ItemTypeRewardItem>())
        {
            if (gear.MinRarity < MinArtifactsRarity)
                MinArtifactsRarity = gear.MinRarity;
            if (gear.MaxRarity > MaxArtifactsRarity)
                MaxArtifactsRarity = gear.MaxRarity;
        }
    }

    public string Id => _leagueData.TierId;

    /// <summary>The localization key of the name.</summary>
    public string Name => _leagueData.TierName;
    public string LocalizedName => _leagueData.TierName.Translate();
    public string Icon => _leagueData.TierIcon;
    public string Icon120 => $"{_clientConfig?.Icon120}";
    public string Icon310 => $"{_clientConfig?.Icon310}";

    [Unused]
    public string DigitIcon => $"{_clientConfig?.DigitIcon}";

    // ---- the player's position ----

    /// <summary>The player's rating. It is the same in all leagues.</summary>
    public int EloRating { get; set; }
    public bool IsCurrent { get; set; }

    /// <summary>Whether this is the next league above the player's.</summary>
    public bool IsPreviousCurrent { get; set; }

    public string PreviousTierId => _leagueData.PreviousTierId;
    public LadderLeague PreviousLeague => _season.LadderLeagues.Find(league => league.Id == PreviousTierId);
    public int? PromotionElo => _leagueData.NextTierId != null ? _leagueData.PromotionElo : 0;
    public int? DemotionElo => PreviousLeague?.PromotionElo ?? 0;

    /// <summary>
    /// The rating below which the player is demoted. It is lower than the rating for the promotion into this league, so
    /// that a few lost points do not lead to a demotion.
    /// </summary>
    public int DemotionEloWithSafeZone => _leagueData.DemotionElo;
    public float LeagueProgress =>
        (float)(EloRating - _leagueData.DemotionElo) / (_leagueData.PromotionElo - _leagueData.DemotionElo);
    public float LockingProgress => (float)EloRating / _leagueData.DemotionElo;

    /// <summary>True for the next league above the player's, and for all others that need a higher rating.</summary>
    public bool IsLocked => !IsCurrent && (IsPreviousCurrent || LockingProgress < 1);

    // ---- rewards ----

    /// <summary>The rewards of every victory in this league.</summary>
    public List<ItemBase> GuranteedRewards { get; }

    /// <summary>The guaranteed rewards for which the player has no room.</summary>
    public List<ItemBase> PossibleMissedRewards => GuranteedRewards.FindAll(_itemHelper.IsFull);
    public bool IsRewardOverloadInventory => PossibleMissedRewards.Count > 0;

    public string PossibleRewardRawData { get; }

    /// <summary>The possible contents of the chest: first recipes, then gear, materials and coins.</summary>
    public List<ItemBase> AllPossibleRewards { get; }
    public List<ItemBase> PossibleRecipes { get; }
    public List<ItemBase> PossibleArtifacts { get; }
    public List<ItemBase> PossibleResources { get; }
    public List<ItemBase> PossibleGold { get; }

    /// <summary>The recipes in this league's chest in the previous season.</summary>
    [Unused]
    public List<ShortCraftItem> PreviousRecipes { get; }

    public List<ItemBase> PossibleRewardsWithUILimits =>
        AllPossibleRewards.Count <= POSSIBLE_REWARD_COUNT
            ? AllPossibleRewards
            : AllPossibleRewards[..POSSIBLE_REWARD_COUNT];

    [Unused]
    public int PossibleRewardsWithUILimitsCount => PossibleRewardsWithUILimits.Count;

    [Unused]
    public int PossibleRecipesCount => PossibleRecipes.Count;
    public int PossibleArtifactsCount => PossibleArtifacts.Count;

    [Unused]
    public int PossibleResourcesCount => PossibleResources.Count;

    [Unused]
    public int PossibleGoldCount => PossibleGold.Count;

    /// <summary>
    /// The lowest and the highest rarity of the gear in the chest. If there is no gear, Min is above Max.
    /// </summary>
    public Rarity MinArtifactsRarity { get; } = Rarity.Astral;
    public Rarity MaxArtifactsRarity { get; } = Rarity.Common;

    [Unused]
    public bool IsLeagueHavePreviousRecipes => PreviousRecipes.Count > 0;

    [Unused]
    public bool IsAllPreviousRecipesReceived => PreviousRecipes.TrueForAll(recipe => recipe.IsCraftAvailable);

    [Unused]
    public bool IsAllCurrentRecipesReceived =>
        PossibleRecipes.OfType<ShortCraftItem>().All(recipe => recipe.IsCraftAvailable);

    List<ItemBase> ParseRewards(string rewards, string keyword) =>
        [
            .. ChestLoot
                .Parse(rewards)
                .Where(entry => entry.Keyword == keyword)
                .Select(entry => _itemFactory.GetItem(entry.Item, entry.Range))
                .OfType<ItemBase>(),
        ];

    public sealed class LadderLeagueFactory : Factory<SeasonTierInfoModel, LadderSeasonData, LadderLeague>;
}
