namespace Korvo.Game.DTO;

using System.Runtime.Serialization;

/// <summary>
/// The whole state of a player's account. Sent after the login and after large changes. If <see cref="CityHouses"/>,
/// <see cref="Deck"/>, <see cref="PvPBattleInfo"/> or <see cref="Profile"/> is missing, the client keeps what it has.
/// Everything else that is missing counts as empty.
/// </summary>
public sealed partial class PlayerDTO
{
    public int ID;

    /// <summary>The same player, as clans and statistics identify him.</summary>
    public string AccountId;
    public bool IsNewAccount;
    public AccountInfoDTO AccountInfo = new();
    public List<PlayerCityHouseDTO> CityHouses;
    public List<PlayerUnitDto> Deck;
    public List<InventoryItemDto> Inventory = [];
    public List<AccountWorkerModel> Workers = [];
    public List<CraftDto> CraftList = [];

    /// <summary>
    /// The resources that the buildings have produced, as they were at the times in <see cref="BuildPassiveResource"/>.
    /// </summary>
    public List<AccountBuildStorage> BuildStorage = [];
    public List<AccountPassiveResourcesModel> BuildPassiveResource = [];
    public List<TechnologyDto> Techs = [];
    public AccountCharacteristicsDto TechsHelper = new();

    /// <summary>The client ignores these, because it gets its recipes in an event of their own.</summary>
    public List<CraftRecipeDto> CraftRecipes = [];
    public SpellDeckClientView SpellDeck;
    public LadderRewardDto LadderReward;
    public PvPBattleInfoDto PvPBattleInfo;
    public AccountProfileClientView Profile;
    public List<AccountBuildingMaster> BuildingMasters;

    public List<SpellSlotDto> GetSpellSlotsData() => [.. SpellDeck?.DeckSlots ?? []];

    /// <summary>Removes entries without an id, so that no other code has to check for them.</summary>
    [OnDeserialized]
    void OnRead(StreamingContext context)
    {
        CityHouses?.RemoveAll(house => house?.ID == null);
        Deck?.RemoveAll(hero => hero?.Id == null);
        Inventory.RemoveAll(item => item?.TemplateId == null);
        Workers.RemoveAll(worker => worker?.Id == null);
        CraftList.RemoveAll(craft => craft?.Uid == null);
        BuildStorage.RemoveAll(building => building?.HouseType == null);
        BuildPassiveResource.RemoveAll(process => process?.ProcessId == null);
        Techs.RemoveAll(technology => technology?.Id == null);
        BuildingMasters?.RemoveAll(master => master?.BuildType == null);
    }
}

/// <summary>A technology, and the level that the player has researched.</summary>
public sealed class TechnologyDto
{
    public string Id;
    public int Level;
}

/// <summary>The characteristics that the account gets from researched technologies.</summary>
public sealed class AccountCharacteristicsDto
{
    public List<CharacteristicModel> Parameters = [];
}

public sealed class AccountProfileClientView
{
    public List<string> craftFavorite;

    /// <summary>The player's level on the game's web platform.</summary>
    public int platformLevel;
}
