namespace Korvo.Game.DTO;

/// <summary>The whole state of a player's account, as sent after the login and after large changes.</summary>
public sealed class PlayerDTO
{
    public int ID;
    public string AccountId;
    public bool IsNewAccount;
    public AccountInfoDTO AccountInfo = new();
    public List<PlayerCityHouseDTO> CityHouses;
    public List<PlayerUnitDto> Deck;
    public List<InventoryItemDto> Inventory = [];
    public List<AccountWorkerModel> Workers = [];
    public List<CraftDto> CraftList = [];
    public List<AccountBuildStorage> BuildStorage = [];
    public List<AccountPassiveResourcesModel> BuildPassiveResource = [];
    public List<TechnologyDto> Techs = [];
    public AccountCharacteristicsDto TechsHelper = new();
    public List<CraftRecipeDto> CraftRecipes = [];
    public SpellDeckClientView SpellDeck;
    public LadderRewardDto LadderReward;
    public PvPBattleInfoDto PvPBattleInfo;
    public AccountProfileClientView Profile;
    public List<AccountBuildingMaster> BuildingMasters;
}

/// <summary>What the player has researched.</summary>
public sealed class TechnologyDto
{
    public string Id;
    public int Level;
}

/// <summary>What the researched technologies give the account as a whole.</summary>
public sealed class AccountCharacteristicsDto
{
    public List<CharacteristicModel> Parameters = [];
}

public sealed class AccountProfileClientView
{
    public List<string> craftFavorite;
    public int platformLevel;
}
