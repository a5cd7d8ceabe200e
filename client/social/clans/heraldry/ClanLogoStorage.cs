namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>The player's selection for the emblem of his clan, and all available parts.</summary>
[DataRoot("ClanLogoStorage")]
public sealed class ClanLogoStorage
{
    /// <summary>The indices of the default colours.</summary>
    const int DefaultCrestColor = 1,
        DefaultLogoColor = 5;

    /// <summary>Two colours are treated as equal if their squared distance is below this.</summary>
    const float MaxSquaredColorDistance = 1e-5f * 1e-5f;

    readonly CategoryFactory _categoryFactory;
    readonly TabStorage _tabStorage;
    readonly ClanHeraldicEntity.Factory _heraldicFactory;
    ClanHeraldicConfig _config = new();

    /// <summary>The emblem of the player's clan. Before he joins one, the default emblem.</summary>
    ClanHeraldicDto _defaultHeraldic;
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

        // Keeps the selected positions in the new lists. If a new list is too short, its selection is lost.
        (AvailableLogos, _selectedLogo) = KeepSelection(
            AvailableLogos,
            _selectedLogo,
            config.Logos.ConvertAll(logo => new ClanLogoContent(logo))
        );
        (AvailableCrests, _selectedCrest) = KeepSelection(
            AvailableCrests,
            _selectedCrest,
            config.Patterns.ConvertAll(pattern => new ClanCrestContent(pattern))
        );
        (AvailableLogoColors, _selectedLogoColor) = KeepSelection(
            AvailableLogoColors,
            _selectedLogoColor,
            CreateColors("LogoColor")
        );
        (AvailableCrestColors, _selectedCrestColor) = KeepSelection(
            AvailableCrestColors,
            _selectedCrestColor,
            CreateColors("CrestColor")
        );

        _defaultHeraldic = FormClanHeraldicDto(); // GetHeraldicInfo replaces it if the player is in a clan.
    }

    List<ClanColorContent> CreateColors(string label) =>
        _config.Colors.ConvertAll(color => new ClanColorContent(color, label));

    static (List<T>, T) KeepSelection<T>(List<T> old, T selected, List<T> all) =>
        (all, all.ElementAtOrDefault(old.IndexOf(selected)));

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

    /// <summary>Whether the emblem is equal to the one that <see cref="RestoreCrestToDefault"/> selects.</summary>
    public bool IsDefault(ClanHeraldicDto heraldic) =>
        IsSame(heraldic?.Patterns, _defaultHeraldic?.Patterns) && IsSame(heraldic?.Colors, _defaultHeraldic?.Colors);

    static bool IsSame(List<int> one, List<int> other) => (one ?? []).SequenceEqual(other ?? []);

    /// <summary>Starts a new selection with the emblem that a clan already has.</summary>
    public void GetHeraldicInfo(ClanHeraldicDto heraldic)
    {
        _defaultHeraldic = heraldic;
        RestoreCrestToDefault();
    }

    /// <summary>Resets the selection to the emblem that the clan already has.</summary>
    public void RestoreCrestToDefault()
    {
        // Both lists of the record contain the index for the crest first, then the one for the logo.
        const int crest = 0;
        const int logo = 1;

        _selectedCrest = GetEntry(AvailableCrests, _defaultHeraldic?.Patterns, crest);
        _selectedLogo = GetEntry(AvailableLogos, _defaultHeraldic?.Patterns, logo);
        _selectedCrestColor = GetEntry(AvailableCrestColors, _defaultHeraldic?.Colors, crest);
        _selectedLogoColor = GetEntry(AvailableLogoColors, _defaultHeraldic?.Colors, logo);
    }

    // Returns the first entry if the tables do not contain the index, like ClanHeraldicEntity.
    static T GetEntry<T>(List<T> entries, List<int> indices, int position)
    {
        int index = indices?.ElementAtOrDefault(position) ?? 0;
        return entries.ElementAtOrDefault(index) ?? entries.FirstOrDefault();
    }

    /// <summary>Resets the selection to the default emblem, for a new clan.</summary>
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

    /// <summary>Selects everything at random that the player can select: the logo and the colours.</summary>
    public void SelectRandomHeraldic()
    {
        _selectedLogo = AvailableLogos.PickRandom();
        _selectedLogoColor = AvailableLogoColors.PickRandom();
        _selectedCrestColor = AvailableCrestColors.PickRandom();
    }

    [Unused]
    public ClanCrestContent GetCrest(string key) => AvailableCrests.Find(crest => crest.CrestIcon == key);
}
