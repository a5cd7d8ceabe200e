namespace Korvo.Protocol;

/// <summary>What only the server knows: how strong heroes and monsters are, and who waits in which mission.</summary>
public sealed class ServerTables
{
    public List<FighterTemplate> Heroes = [];
    public List<FighterTemplate> Monsters = [];
    public List<HeroLevel> HeroLevels = [];
    public List<HeroRarity> HeroRarities = [];
    public List<HeroStar> HeroStars = [];

    /// <summary>What a faction adds to the characteristics of the heroes who belong to it.</summary>
    public Dictionary<FactionType, List<CharacteristicModel>> FactionGains = [];

    /// <summary>The experience at which each level of the player ends, the first level first.</summary>
    public List<int> PlayerLevels = [];

    /// <summary>What the player gets on reaching a level.</summary>
    public Dictionary<int, List<ShortItemDto>> LevelRewards = [];

    /// <summary>What mastery has brought, by the id of a recipe at one step of it.</summary>
    public Dictionary<string, RecipeSkill> RecipeSkills = [];
    public CraftOfferTerms CraftOffers = new();

    /// <summary>After so many crafts, hurrying costs something even before the mission that ends the free haste.</summary>
    public int CraftsHurriedForFree;

    /// <summary>The recipes that can also be made by hand.</summary>
    public List<string> ForgedRecipes = [];

    /// <summary>The best rarity that each result can have when it is made by hand.</summary>
    public Dictionary<string, Rarity> ForgedRarities = [];
    public List<ProfileLook> Portraits = [];
    public List<ProfileLook> Frames = [];
    public ShopTables Shop = new();
    public FeatTables Feats = new();

    /// <summary>The citizens who are always in the streets.</summary>
    public List<string> Couriers = [];

    /// <summary>The citizens who take turns in the streets.</summary>
    public List<string> Strollers = [];

    public CityTrade Trade = new();
    public List<LetterTemplate> Letters = [];

    /// <summary>What comes with the first level of a technology.</summary>
    public Dictionary<string, List<ShortItemDto>> ResearchSamples = [];

    public BattleTables Battle = new();

    /// <summary>The enemies in the rounds of each mission, by its id.</summary>
    public Dictionary<string, List<List<MissionEnemyDto>>> Enemies = [];
    public Dictionary<string, MissionTerms> MissionTerms = [];

    /// <summary>What the client need not know of each floor of the tower.</summary>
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

    /// <summary>A hero of any kind; null if there is none.</summary>
    public FighterTemplate HeroTemplate(string id) =>
        Heroes.Find(hero => hero.Id == id) ?? Tutorial.Heroes.Find(hero => hero.Template.Id == id)?.Template;
}

/// <summary>A hero or a monster as it begins, and how it grows.</summary>
public sealed class FighterTemplate
{
    public string Id;
    public string VisualId;
    public string Role;
    public FactionType Faction;
    public Rarity Rarity;
    public List<string> Perks = [];

    /// <summary>How much larger than others of his kind a giant is shown; 0 for all others.</summary>
    public float Size;

    /// <summary>On how many cells on each side of his own he stands. One who is so great never walks.</summary>
    public int Girth;

    /// <summary>The floor of the tower that it takes to invite a hero.</summary>
    public int TowerLevel;

    /// <summary>How many of his tokens it takes to invite a hero.</summary>
    public int InvitationTokens;

    /// <summary>What a hero wears when he is invited.</summary>
    public List<ShortItemDto> Brings = [];

    /// <summary>At level 1.</summary>
    public List<CharacteristicModel> Parameters = [];

    /// <summary>What each further level adds.</summary>
    public List<CharacteristicModel> Growth = [];
}

/// <summary>What it takes to leave a level.</summary>
public sealed class HeroLevel
{
    public int Level;
    public int ExpNeed;
    public ShortItemDto Price;
}

/// <summary>What it takes to reach a rarity, and what that does to everything that grows.</summary>
public sealed class HeroRarity
{
    public Rarity Rarity;
    public float Strength;
    public int TokenCount;
    public ShortItemDto Price;
}

/// <summary>What it takes to reach a star, and what a hero with it may do.</summary>
public sealed class HeroStar
{
    public int Star;
    public int MaxLevel;
    public float Strength;
    public ArtifactSlot Opens = ArtifactSlot.Unknown;
    public List<ShortItemDto> Price = [];
}

/// <summary>A portrait or its frame, and what it takes to put it on.</summary>
public sealed class ProfileLook
{
    public string Id;
    public List<ShortItemDto> Requirements = [];
    public List<ShortItemDto> Price = [];
}
