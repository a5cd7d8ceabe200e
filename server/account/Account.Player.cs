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

    /// <summary>The last ones that have run out, in case the clock was wrong.</summary>
    public List<ModifierDto> EndedModifiers => Get<List<ModifierDto>>();

    /// <summary>How many per cent more than usual the citizens pay for an item, by its id.</summary>
    public Dictionary<string, int> PriceMultipliers => Get<Dictionary<string, int>>();

    public int Level => Info.Level;

    /// <summary>All modifiers as they are now, for the formulas.</summary>
    public IModifiers Economy => new ActiveModifiers(Config, Modifiers, PriceMultipliers);

    /// <summary>The state in the form in which the client gets it as a whole.</summary>
    public PlayerDTO Describe() =>
        new()
        {
            ID = Id,
            AccountId = NameOf(Id),
            IsNewAccount = IsNew,
            AccountInfo = Experience.WithLevelProgress(Info),
            CityHouses = Houses,
            Deck = ShownHeroes,
            Inventory = Inventory,
            Workers = Workers,
            CraftList = [.. Crafts],
            BuildStorage = HouseStorage,
            BuildPassiveResource = HouseProduction,
            Techs = Technologies,
            TechsHelper = TechnologyEffects,
            CraftRecipes = Recipes,
            SpellDeck = this.DescribeSpells(),
            PvPBattleInfo = Duels,
            LadderReward = Standing.SeasonGifts.FirstOrDefault(),
            Profile = Profile,
            BuildingMasters = Masters,
        };
}
