/*
 * Presents the server's record of a citizen's daily missions to the UI. The constructor resolves
 * images and reward lists once, with PossibleLoot reading the loot text, while properties such as
 * IsAccepted and IsCanBeRerolled are evaluated at each access. DailyMissionsController creates an
 * entity for a new record and later sets IsAccepted on that same record, so the change shows here
 * without a new entity.
 */
namespace DailyMissions;

using Korvo;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Tools;
using Korvo.UI;

/// <summary>The daily missions of a citizen, for display.</summary>
public sealed class DailyMissionEntity : IBubbleShortcut
{
    readonly DailyMissionsDto _dailyMissionsDto;
    readonly CitizenConfig _citizenConfig;
    readonly PlayerAccountInfo _playerAccountInfo;

    public DailyMissionEntity(
        DailyMissionsDto dailyMissionsDto,
        ItemFactory itemFactory,
        PlayerAccountInfo playerAccountInfo,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        DynamicConfig dynamicConfig
    )
    {
        _dailyMissionsDto = dailyMissionsDto;
        _playerAccountInfo = playerAccountInfo;
        // Found by the record's CitizenId, which differs from this class's CitizenId property:
        // that one returns CitizenUId. Without a config, the icon properties below return null.
        _citizenConfig = clientConfigs.Value?.GetCitizen(dailyMissionsDto.CitizenId);
        CitizenFigure = dynamicConfig
            .CitizenTemplates.Find(citizen => citizen.Id == dailyMissionsDto.CitizenId)
            ?.FullGrowthIcon;
        // Takes the last mission in the order of the received list; NextMissions is not followed
        // here.
        Rewards = ItemBase.CreateItems(itemFactory, dailyMissionsDto.MissionConfig?.LastOrDefault()?.PossibleItems);

        var loot = new PossibleLoot(dailyMissionsDto.PossibleItems, itemFactory);
        // CreateItems writes the given type into the entry's item before passing it to the
        // factory, and skips entries without a range.
        PossibleSpells = loot.CreateItems("spell", ItemType.COIN);
        // Gear is chosen by the class of the entry's item, not by a keyword, and comes sorted.
        PossibleArtifacts = loot.CreateGear();
        // In the text, "coin" is the keyword for materials, and "gold" for money. Both have the same item type.
        PossibleResources = loot.CreateItems("coin", ItemType.COIN);
        PossibleGold = loot.CreateItems("gold", ItemType.COIN);
        PossibleBlackStones = loot.CreateItems("stone", ItemType.CRAFT_BOOSTER);
        AllPossibleRewards =
        [
            .. PossibleSpells,
            .. PossibleArtifacts,
            .. PossibleResources,
            .. PossibleGold,
            .. PossibleBlackStones,
        ];
        // Without gear these two are Astral and Common, an inverted range, so check
        // PossibleArtifactsCount before showing them.
        MinArtifactsRarity = loot.Rarities.Least;
        MaxArtifactsRarity = loot.Rarities.Most;
    }

    public List<ItemBase> PossibleArtifacts { get; }
    public List<ItemBase> PossibleResources { get; }
    public List<ItemBase> PossibleSpells { get; }
    public List<ItemBase> PossibleGold { get; }
    public List<ItemBase> PossibleBlackStones { get; }
    public List<ItemBase> AllPossibleRewards { get; }

    /// <summary>The possible rewards of the last mission.</summary>
    public List<ItemBase> Rewards { get; }
    public Rarity MinArtifactsRarity { get; }
    public Rarity MaxArtifactsRarity { get; }

    public int PossibleArtifactsCount => PossibleArtifacts.Count;

    [Unused]
    public int PossibleResourcesCount => PossibleResources.Count;

    [Unused]
    public int PossibleSpellsCount => PossibleSpells.Count;

    [Unused]
    public int PossibleGoldCount => PossibleGold.Count;

    [Unused]
    public int PossibleBlackStonesCount => PossibleBlackStones.Count;

    [IsKey]
    public string Id => _dailyMissionsDto.Id;
    public string QuestName => _dailyMissionsDto.QuestName;
    public string Description => _dailyMissionsDto.Description;
    public long FinishTime => _dailyMissionsDto.FinishTime;
    public List<MissionDTO> MissionConfig => _dailyMissionsDto.MissionConfig;
    public bool IsAccepted => _dailyMissionsDto.IsAccepted;
    public bool IsRerolled => _dailyMissionsDto.IsRerolled;

    /// <summary>The id of the citizen in the streets.</summary>
    public string CitizenId => _dailyMissionsDto.CitizenUId;
    /// <summary>
    /// Before a reroll exactly one of this and IsShowPremiumInfo is true, depending on the premium
    /// state; after it both are false.
    /// </summary>
    public bool IsCanBeRerolled => !IsRerolled && _playerAccountInfo.IsPremium.Value;
    public bool IsShowPremiumInfo => !IsRerolled && !_playerAccountInfo.IsPremium.Value;

    /// <summary>The image of the whole citizen, from head to foot.</summary>
    public string CitizenFigure { get; }

    [Unused]
    public string CitizenPortrait => _citizenConfig?.Icon?.RuntimeKey;
    public string CitizenIconWithoutBorder => _citizenConfig?.IconSmallWithoutBorder?.RuntimeKey;

    [Unused]
    public string DailyBubbleTop => _citizenConfig?.BubbleTop?.RuntimeKey;

    [Unused]
    public string DailyImageTop => _citizenConfig?.ImageTop?.RuntimeKey;

    [Unused]
    public string DailyPointerImage => _citizenConfig?.PointerImage?.RuntimeKey;
    /// <summary>
    /// The finish is converted to local time first. With 90 seconds to go this gives 90; 10 seconds
    /// after the finish it gives 0, not -10.
    /// </summary>
    public int TimeLeft => Math.Max(0, TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(FinishTime)));
    /// <summary>
    /// Missions that are offered but not accepted count as absent, as does a null or empty list.
    /// DailyMissionsActivitiesSource drops its card when this is false.
    /// </summary>
    public bool IsDailyMissionsExist => IsAccepted && MissionConfig is { Count: > 0 };

    public bool IsBubbleShowed() => true;

    public string GetTargetId() => Id;

    public sealed class Factory : Factory<DailyMissionsDto, DailyMissionEntity>;
}
