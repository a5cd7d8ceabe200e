namespace Korvo.LocalServer;

public sealed partial class Account
{
    public AccountInfoDTO Info =>
        Get(start =>
        {
            start.Player.AccountInfo.ID = Id;
            return start.Player.AccountInfo;
        });

    public AccountProfileClientView Profile => Get(start => start.Player.Profile);
    public PlayerLimitClientView Limits => Get(start => start.Limits);
    public List<ModifierDto> Modifiers => Get<List<ModifierDto>>();

    /// <summary>The modifiers that expired last. If a wrong clock is corrected, they can become active again.</summary>
    public List<ModifierDto> EndedModifiers => Get<List<ModifierDto>>();

    /// <summary>How many per cent more than usual citizens pay for an item, by its id.</summary>
    public Dictionary<string, int> PriceMultipliers => Get<Dictionary<string, int>>();

    public int Level => Info.Level;

    /// <summary>The player's current modifiers, as input for the formulas.</summary>
    public IModifiers CurrentModifiers => new ActiveModifiers(Config, Modifiers, PriceMultipliers);

    /// <summary>The complete state of the player, as a record for the client.</summary>
    public PlayerDTO ToPlayerDto() =>
        new()
        {
            ID = Id,
            AccountId = FormatAccountId(Id),
            IsNewAccount = IsNew,
            AccountInfo = Experience.SubtractEarlierLevels(Info),
            CityHouses = Houses,
            Deck = VisibleHeroes,
            Inventory = Inventory,
            Workers = Workers,
            CraftList = [.. Crafts],
            BuildStorage = HouseStorage,
            BuildPassiveResource = HouseProduction,
            Techs = Technologies,
            TechsHelper = TechnologyEffects,
            CraftRecipes = Recipes,
            SpellDeck = this.CreateSpellDeckView(),
            PvPBattleInfo = Arena,
            LadderReward = Standing.SeasonGifts.FirstOrDefault(),
            Profile = Profile,
            BuildingMasters = Masters,
        };
}
