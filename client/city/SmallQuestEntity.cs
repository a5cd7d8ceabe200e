/*
 * Presents the server's record of a one-battle quest to the UI. The constructor builds the
 * mission, the price and the reward lists once, with PossibleLoot reading the loot text, while the
 * texts and ids are read from the record at each access. Rewards comes from the mission's own
 * config, whereas the lists whose names start with Possible come from the quest's loot text.
 */
namespace Korvo.Game.SmallQuests;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>A citizen's quest with a single battle, for display.</summary>
public sealed class SmallQuestEntity : IBubbleShortcut
{
    readonly SmallQuestDTO _smallQuestDto;
    readonly CitizenConfig _citizenConfig;

    public SmallQuestEntity(
        SmallQuestDTO smallQuestDto,
        SpecialReactiveProperty<ClientConfigs> clientsConfig,
        PVEMission.PVEMissionFactory missionFactory,
        ItemFactory itemFactory,
        DynamicConfig dynamicConfig
    )
    {
        _smallQuestDto = smallQuestDto;
        // Looked up by the record's CitizenId, while the CitizenId property below returns
        // CitizenUId, so the two cannot replace each other. Without a config, the bubble and icon
        // properties return null.
        _citizenConfig = clientsConfig.Value?.GetCitizen(smallQuestDto.CitizenId);
        CitizenFigure = dynamicConfig
            .CitizenTemplates.Find(citizen => citizen.Id == smallQuestDto.CitizenId)
            ?.FullGrowthIcon;
        // Stays null for a quest without a mission config, so callers must check Mission before
        // using it.
        Mission = smallQuestDto.MissionConfig == null ? null : missionFactory.Create(smallQuestDto.MissionConfig);
        Rewards = ItemBase.CreateItems(itemFactory, smallQuestDto.MissionConfig?.PossibleItems);
        BattlePrice = ItemBase.CreateItems(itemFactory, smallQuestDto.Cost);

        // The text is parsed once here; the calls below then pick entries by keyword. Entries with
        // another keyword or without a range end up in no list.
        var loot = new PossibleLoot(smallQuestDto.PossibleItems, itemFactory);
        PossibleCatalysts = loot.CreateItems("catalyst", ItemType.CATALYST);
        // In the text, "gold" is the keyword for money, and "coin" for materials. Both have the same item type.
        PossibleGold = loot.CreateItems("gold", ItemType.COIN);
        PossibleResources = loot.CreateItems("coin", ItemType.COIN);
        // Joins the three lists in this order into a new list that holds the same item objects.
        AllPossibleRewards = [.. PossibleCatalysts, .. PossibleGold, .. PossibleResources];
    }

    public List<ItemBase> PossibleCatalysts { get; }
    public List<ItemBase> PossibleGold { get; }
    public List<ItemBase> PossibleResources { get; }
    /// <summary>
    /// Assigning another list here leaves the three separate lists as they are.
    /// </summary>
    public List<ItemBase> AllPossibleRewards { get; set; }
    public List<ItemBase> Rewards { get; }
    public List<ItemBase> BattlePrice { get; }
    public IMission Mission { get; }

    [Unused]
    public int PossibleGoldCount => PossibleGold.Count;

    [Unused]
    public int PossibleResourcesCount => PossibleResources.Count;

    [Unused]
    public int PossibleCatalystsCount => PossibleCatalysts.Count;

    [IsKey]
    public string Id => _smallQuestDto.Id;
    public string QuestName => _smallQuestDto.QuestName;
    public string Description => _smallQuestDto.Description;

    /// <summary>The id of the citizen in the streets.</summary>
    public string CitizenId => _smallQuestDto.CitizenUId;
    public string BubbleTop => _citizenConfig?.BubbleTop?.RuntimeKey;
    public string ImageTop => _citizenConfig?.ImageTop?.RuntimeKey;
    public string PointerImage => _citizenConfig?.PointerImage?.RuntimeKey;

    /// <summary>The image of the whole citizen, from head to foot.</summary>
    public string CitizenFigure { get; }

    [Unused]
    public string CitizenPortrait => _citizenConfig?.Icon?.RuntimeKey;
    public string CitizenIconWithoutBorder => _citizenConfig?.IconSmallWithoutBorder?.RuntimeKey;

    public bool IsBubbleShowed() => true;

    /// <summary>
    /// The target is the quest's id, not the citizen's, so it matches Id and not CitizenId.
    /// </summary>
    public string GetTargetId() => Id;

    public sealed class Factory : Factory<SmallQuestDTO, SmallQuestEntity>;
}
