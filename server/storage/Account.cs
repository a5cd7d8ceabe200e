namespace Korvo.LocalServer;

using System.Runtime.CompilerServices;

/// <summary>
/// Everything the server keeps about one player. Each property is a document of its own: read when it is first asked for,
/// changed in place, and written at the end of the request that changed it.
/// </summary>
public sealed class Account
{
    readonly Store _store;
    readonly GameContent _content;
    readonly Lazy<NewPlayer> _start;
    readonly Dictionary<string, Document> _documents = [];
    readonly HashSet<Document> _used = [];

    internal Account(int id, Store store, GameContent content)
    {
        (Id, _store, _content) = (id, store, content);
        _start = new(content.NewPlayer);
    }

    public int Id { get; }

    public static string NameOf(int id) => $"player-{id}";

    /// <summary>Nothing has been kept yet: this is the first sign-in.</summary>
    public bool IsNew => _store.Ask("SELECT 1 FROM documents WHERE account = ?1", Id) == null;

    public AccountInfoDTO Info => Get(start => start.Player.AccountInfo);
    public List<PlayerCityHouseDTO> Houses => Get(start => start.Player.CityHouses);
    public List<AccountBuildingMaster> Masters => Get(start => start.Player.BuildingMasters);
    public List<AccountBuildStorage> HouseStorage => Get(start => start.Player.BuildStorage);
    public List<AccountPassiveResourcesModel> HouseProduction => Get(start => start.Player.BuildPassiveResource);
    public List<PlayerUnitDto> Heroes => Get(start => start.Player.Deck);
    public List<AccountWorkerModel> Workers => Get(start => start.Player.Workers);
    public List<InventoryItemDto> Inventory => Get(start => start.Player.Inventory);
    public List<CraftDto> Crafts => Get(start => start.Player.CraftList);
    public List<CraftRecipeDto> Recipes => Get(start => start.Player.CraftRecipes);
    public List<TechnologyDto> Technologies => Get(start => start.Player.Techs);
    public AccountCharacteristicsDto TechnologyEffects => Get(start => start.Player.TechsHelper);
    public SpellDeckClientView Spells => Get(start => start.Player.SpellDeck);
    public PvPBattleInfoDto Duels => Get(start => start.Player.PvPBattleInfo);
    public AccountProfileClientView Profile => Get(start => start.Player.Profile);
    public PlayerLimitClientView Limits => Get(start => start.Limits);
    public SkinListCallbackModel Skins => Get(start => start.Skins);

    /// <summary>How often the player has made each recipe.</summary>
    public Dictionary<string, int> RecipeUse => Get(_ => new Dictionary<string, int>());

    /// <summary>The missions that the player has reached; the first one is open from the start.</summary>
    public List<AccountMission> Missions =>
        Get(_ => FirstMission().Select(m => new AccountMission { Tid = m.Id, Type = m.MissionType, Status = MissionState.Active }).ToList());

    /// <summary>The victories in battles that can be fought again and again.</summary>
    public List<PlayerBattleStatistic.Statistic> Expeditions => Get(_ => new List<PlayerBattleStatistic.Statistic>());
    public AccountProgress Progress => Get(_ => new AccountProgress());

    /// <summary>The state in the form in which the client gets it as a whole.</summary>
    public PlayerDTO Describe()
    {
        Info.ID = Id;
        return new()
        {
            ID = Id,
            AccountId = NameOf(Id),
            IsNewAccount = IsNew,
            AccountInfo = Info,
            CityHouses = Houses,
            Deck = Heroes,
            Inventory = Inventory,
            Workers = Workers,
            CraftList = Crafts,
            BuildStorage = HouseStorage,
            BuildPassiveResource = HouseProduction,
            Techs = Technologies,
            TechsHelper = TechnologyEffects,
            CraftRecipes = Recipes,
            SpellDeck = Spells,
            PvPBattleInfo = Duels,
            Profile = Profile,
            BuildingMasters = Masters,
        };
    }

    IEnumerable<MissionDTO> FirstMission() =>
        _content.Config.MapRegions.Take(1).SelectMany(region => region.Campaign.OrderBy(c => c.SortOrder)).SelectMany(c => c.MissionInfos).Take(1);

    T Get<T>(Func<NewPlayer, T> start, [CallerMemberName] string name = null)
    {
        if (!_documents.TryGetValue(name, out var document))
        {
            string saved = (string)_store.Ask("SELECT body FROM documents WHERE account = ?1 AND name = ?2", Id, name);
            _documents[name] = document = new(name) { Saved = saved, Value = saved == null ? start(_start.Value) : Json.Read<T>(saved) };
        }
        _used.Add(document);
        return (T)document.Value;
    }

    /// <summary>Writes what differs from what is stored; nobody has to remember to say so.</summary>
    internal void Save()
    {
        foreach (var document in _used)
        {
            string text = Json.Write(document.Value);
            if (text == document.Saved)
                continue;
            _store.Change("INSERT OR REPLACE INTO documents (account, name, body) VALUES (?1, ?2, ?3)", Id, document.Name, text);
            document.Saved = text;
        }
    }

    internal void Undo()
    {
        foreach (var document in _used)
            _documents.Remove(document.Name);
        _used.Clear();
    }

    internal void Settle() => _used.Clear();

    sealed class Document(string name)
    {
        public string Name => name;
        public string Saved;
        public object Value;
    }
}
