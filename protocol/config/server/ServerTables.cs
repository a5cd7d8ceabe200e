namespace Korvo.Protocol;

/// <summary>The tables that clients do not get, such as the strength of heroes and the enemies in missions.</summary>
public sealed class ServerTables
{
    public List<FighterTemplate> Heroes = [];
    public List<FighterTemplate> Monsters = [];
    public List<HeroLevel> HeroLevels = [];
    public List<HeroRarity> HeroRarities = [];
    public List<HeroStar> HeroStars = [];

    /// <summary>The characteristics that a faction adds to its heroes.</summary>
    public Dictionary<FactionType, List<CharacteristicModel>> FactionGains = [];

    /// <summary>The total experience at which each level of the player ends, starting with level 1.</summary>
    public List<int> PlayerLevels = [];

    /// <summary>The rewards for the player when he reaches a level.</summary>
    public Dictionary<int, List<ShortItemDto>> LevelRewards = [];

    /// <summary>The effects of a recipe's mastery, by the id of the recipe at one of its steps.</summary>
    public Dictionary<string, RecipeSkill> RecipeSkills = [];
    public CraftOfferTerms CraftOffers = new();

    /// <summary>Speeding up is free until this many crafts are made, or until a certain mission is won.</summary>
    public int CraftsHurriedForFree;

    /// <summary>The recipes whose items players can also forge by hand.</summary>
    public List<string> ForgedRecipes = [];

    /// <summary>The highest rarity that each item can get when it is forged by hand.</summary>
    public Dictionary<string, Rarity> ForgedRarities = [];
    public List<ProfileLook> Portraits = [];
    public List<ProfileLook> Frames = [];
    public ShopTables Shop = new();
    public FeatTables Feats = new();

    /// <summary>The citizens who are always in the streets.</summary>
    public List<string> Couriers = [];

    /// <summary>The citizens of whom a changing selection is in the streets.</summary>
    public List<string> Strollers = [];

    public TradeTables Trade = new();
    public List<LetterTemplate> Letters = [];

    /// <summary>The rewards for the first level of a technology.</summary>
    public Dictionary<string, List<ShortItemDto>> ResearchSamples = [];

    public BattleTables Battle = new();

    /// <summary>The enemies in each round of a mission, by the id of the mission.</summary>
    public Dictionary<string, List<List<MissionEnemyDto>>> Enemies = [];
    public Dictionary<string, MissionTerms> MissionTerms = [];

    /// <summary>The server's own data for the floors of the tower, by the id of the floor.</summary>
    public Dictionary<string, FloorTerms> Floors = [];

    public LadderTables Ladder = new();
    public FriendTables Friends = new();
    public ClanTables Clans = new();
    public InvestmentTables Investments = new();
    public AidTables Aid = new();
    public QuestTables Quests = new();
    public ChatTables Chat = new();
    public ClanBossTables ClanBoss = new();
    public LabyrinthTables Labyrinth = new();
    public TutorialTables Tutorial = new();

    /// <summary>Finds the template of any hero, also of those in the tutorial. Null if there is none.</summary>
    public FighterTemplate FindHeroTemplate(string id) =>
        Heroes.Find(hero => hero.Id == id) ?? Tutorial.Heroes.Find(hero => hero.Template.Id == id)?.Template;
}

/// <summary>A hero or a monster at level 1, and how his values grow.</summary>
public sealed class FighterTemplate
{
    public string Id;
    public string VisualId;
    public string Role;
    public FactionType Faction;
    public Rarity Rarity;
    public List<string> Perks = [];

    /// <summary>For giants, the size compared with others of their kind; 0 for all others.</summary>
    public float Size;

    /// <summary>How many cells the unit occupies on each side of its own. If not 0, the unit never moves.</summary>
    public int Girth;

    /// <summary>The floor of the tower that the player must win before he can invite the hero.</summary>
    public int TowerLevel;

    /// <summary>How many of the hero's tokens his invitation costs.</summary>
    public int InvitationTokens;

    /// <summary>The items that a hero wears when he joins.</summary>
    public List<ShortItemDto> Brings = [];

    /// <summary>The characteristics at level 1.</summary>
    public List<CharacteristicModel> Parameters = [];

    /// <summary>What each further level adds to the characteristics.</summary>
    public List<CharacteristicModel> Growth = [];
}

/// <summary>The experience and the price for the next level.</summary>
public sealed class HeroLevel
{
    public int Level;
    public int ExpNeed;
    public ShortItemDto Price;
}

/// <summary>The price of a rarity, and its factor for the characteristics that grow with the level.</summary>
public sealed class HeroRarity
{
    public Rarity Rarity;
    public float Strength;
    public int TokenCount;
    public ShortItemDto Price;
}

/// <summary>The price of a star, its factor for the characteristics that grow, and what it unlocks.</summary>
public sealed class HeroStar
{
    public int Star;
    public int MaxLevel;
    public float Strength;
    public ArtifactSlot Opens = ArtifactSlot.Unknown;
    public List<ShortItemDto> Price = [];
}

/// <summary>An avatar or a frame, with its requirements and the price for choosing it.</summary>
public sealed class ProfileLook
{
    public string Id;
    public List<ShortItemDto> Requirements = [];
    public List<ShortItemDto> Price = [];
}
