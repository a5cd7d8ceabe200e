namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>
/// The player's selection for the emblem of his clan, and all available parts. An emblem consists of a crest, which is
/// the background, and a logo, each with its own colour. The player can select everything but the crest.
/// </summary>
/// <remarks>
/// There are two emblems to start from: the emblem for new clans (<see cref="ResetCrestInfo"/>), and that of the
/// player's clan (<see cref="GetHeraldicInfo"/>, <see cref="RestoreCrestToDefault"/>). In the names of these methods,
/// "crest" means the whole emblem.
/// </remarks>
[DataRoot("ClanLogoStorage")]
public sealed class ClanLogoStorage
{
    // The indices of the colours in the emblem for new clans.
    const int DefaultCrestColor = 1;
    const int DefaultLogoColor = 5;

    /// <summary>Two colours are treated as equal if their squared distance is below this.</summary>
    const float MaxSquaredColorDistance = 1e-5f * 1e-5f;

    readonly CategoryFactory _categoryFactory;
    readonly TabStorage _tabStorage;
    readonly ClanHeraldicEntity.Factory _heraldicFactory;
    ClanHeraldicConfig _config = new();

    /// <summary>The emblem of the player's clan. Before he joins one, the emblem for new clans.</summary>
    ClanHeraldicDto _clanHeraldic;
    ClanLogoContent _selectedLogo;
    ClanCrestContent _selectedCrest;
    ClanColorContent _selectedLogoColor;
    ClanColorContent _selectedCrestColor;

    public ClanLogoStorage(
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        CategoryFactory categoryFactory,
        TabStorage tabStorage,
        ClanHeraldicEntity.Factory heraldicFactory
    )
    {
        _categoryFactory = categoryFactory;
        _tabStorage = tabStorage;
        _heraldicFactory = heraldicFactory;
        clientConfigs.Subscribe(OnConfigsLoaded);
    }

    public List<ClanLogoContent> AvailableLogos { get; private set; } = [];
    public List<ClanCrestContent> AvailableCrests { get; private set; } = [];
    public List<ClanColorContent> AvailableCrestColors { get; private set; } = [];
    public List<ClanColorContent> AvailableLogoColors { get; private set; } = [];

    public ClanLogoContent SelectedLogo => _selectedLogo ?? AvailableLogos[0];
    public ClanCrestContent SelectedCrest => _selectedCrest ?? AvailableCrests[0];
    public ClanColorContent SelectedCrestColor => _selectedCrestColor ?? AvailableCrestColors[DefaultCrestColor];
    public ClanColorContent SelectedLogoColor => _selectedLogoColor ?? AvailableLogoColors[DefaultLogoColor];

    /// <summary>The emblem that the player has put together, in the server's format.</summary>
    [Unused]
    public ClanHeraldicDto HeraldicData => FormClanHeraldicDto();

    /// <summary>The emblem that the player has put together, ready for display.</summary>
    public ClanHeraldicEntity HeraldicEntity => FormClanHeraldicEntity();

    void OnConfigsLoaded(ClientConfigs configs)
    {
        // Until the tables are loaded, there is nothing to select.
        var heraldry = configs?.ClanHeraldicConfig;
        bool isLoaded = heraldry is { Patterns.Count: > 0, Logos.Count: > 0, Colors.Count: > DefaultLogoColor };
        if (!isLoaded)
            return;

        InitConfig(heraldry);
        _tabStorage.UpdateClanLogoCategories([
            .. new[] { "ClanLogos", "ClanLogoColorPalette", "ClanCrestColorPalette" }.Select(
                _categoryFactory.CreateSimpleCategory
            ),
        ]);
    }

    public void InitConfig(ClanHeraldicConfig config)
    {
        _config = config;
        var logos = config.Logos.ConvertAll(logo => new ClanLogoContent(logo));
        var crests = config.Patterns.ConvertAll(pattern => new ClanCrestContent(pattern));
        var logoColors = CreateColors("LogoColor");
        var crestColors = CreateColors("CrestColor");

        // The same positions stay selected. If a new list is too short, its selection is lost.
        _selectedLogo = FindCounterpart(_selectedLogo, AvailableLogos, logos);
        _selectedCrest = FindCounterpart(_selectedCrest, AvailableCrests, crests);
        _selectedLogoColor = FindCounterpart(_selectedLogoColor, AvailableLogoColors, logoColors);
        _selectedCrestColor = FindCounterpart(_selectedCrestColor, AvailableCrestColors, crestColors);

        AvailableLogos = logos;
        AvailableCrests = crests;
        AvailableLogoColors = logoColors;
        AvailableCrestColors = crestColors;
        _clanHeraldic = FormClanHeraldicDto(); // The server sends the player's clan later, whose emblem replaces this.
    }

    List<ClanColorContent> CreateColors(string label) =>
        _config.Colors.ConvertAll(color => new ClanColorContent(color, label));

    /// <summary>Returns the new entry at the position of the selected old one, or null if there is none.</summary>
    static T FindCounterpart<T>(T selected, List<T> oldEntries, List<T> newEntries) =>
        newEntries.ElementAtOrDefault(oldEntries.IndexOf(selected));

    public ClanHeraldicDto FormClanHeraldicDto() =>
        new()
        {
            // Uses the first entry for a crest or a logo from old tables, which a window may still show.
            Patterns =
            [
                Math.Max(0, AvailableCrests.IndexOf(SelectedCrest)),
                Math.Max(0, AvailableLogos.IndexOf(SelectedLogo)),
            ],
            Colors = [GetColorIndex(SelectedCrestColor.Color), GetColorIndex(SelectedLogoColor.Color)],
        };

    int GetColorIndex(Color color) => Math.Max(0, _config.Colors.FindIndex(entry => IsSame(entry.Color, color)));

    static bool IsSame(Color one, Color other)
    {
        float r = one.R - other.R;
        float g = one.G - other.G;
        float b = one.B - other.B;
        float a = one.A - other.A;
        return r * r + g * g + b * b + a * a < MaxSquaredColorDistance;
    }

    public ClanHeraldicEntity FormClanHeraldicEntity() => _heraldicFactory.Create(FormClanHeraldicDto());

    /// <summary>Whether this is the emblem of the player's clan.</summary>
    public bool IsDefault(ClanHeraldicDto heraldic) =>
        IsSame(heraldic?.Patterns, _clanHeraldic?.Patterns) && IsSame(heraldic?.Colors, _clanHeraldic?.Colors);

    static bool IsSame(List<int> one, List<int> other) => (one ?? []).SequenceEqual(other ?? []);

    /// <summary>Despite its name, sets the emblem of the player's clan, and selects it.</summary>
    public void GetHeraldicInfo(ClanHeraldicDto heraldic)
    {
        _clanHeraldic = heraldic;
        RestoreCrestToDefault();
    }

    /// <summary>Selects the emblem of the player's clan again.</summary>
    public void RestoreCrestToDefault()
    {
        // Both lists of the record contain the index for the crest first, then the one for the logo.
        const int crest = 0;
        const int logo = 1;

        _selectedCrest = GetEntry(AvailableCrests, _clanHeraldic?.Patterns, crest);
        _selectedLogo = GetEntry(AvailableLogos, _clanHeraldic?.Patterns, logo);
        _selectedCrestColor = GetEntry(AvailableCrestColors, _clanHeraldic?.Colors, crest);
        _selectedLogoColor = GetEntry(AvailableLogoColors, _clanHeraldic?.Colors, logo);
    }

    // Returns the first entry if the tables do not contain the index, like ClanHeraldicEntity.
    static T GetEntry<T>(List<T> entries, List<int> indices, int position)
    {
        int index = indices?.ElementAtOrDefault(position) ?? 0;
        return entries.ElementAtOrDefault(index) ?? entries.FirstOrDefault();
    }

    /// <summary>Selects the emblem for new clans.</summary>
    public void ResetCrestInfo()
    {
        _selectedCrest = null;
        _selectedLogo = null;
        _selectedCrestColor = null;
        _selectedLogoColor = null;
    }

    public void SelectLogo(ClanLogoContent logo) => _selectedLogo = logo;

    public void SelectLogoColor(ClanColorContent color) => _selectedLogoColor = color;

    public void SelectCrestColor(ClanColorContent color) => _selectedCrestColor = color;

    /// <summary>Selects a random logo and random colours. The crest stays.</summary>
    public void SelectRandomHeraldic()
    {
        _selectedLogo = AvailableLogos.PickRandom();
        _selectedLogoColor = AvailableLogoColors.PickRandom();
        _selectedCrestColor = AvailableCrestColors.PickRandom();
    }

    [Unused]
    public ClanCrestContent GetCrest(string key) => AvailableCrests.Find(crest => crest.CrestIcon == key);
}
