namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;
using Korvo.UI;

/// <summary>A ring of the dial, for one rarity.</summary>
public sealed class RarityState : IComparable<RarityState>
{
    [Authored]
    public Rarity Rarity;

    [Authored("ring")]
    public Image RarityImage;

    public int CompareTo(RarityState other) => Rarity.CompareTo(other.Rarity);
}

/// <summary>
/// The dial around the item that is being made. It has a section for each possible rarity, and a cursor that moves with
/// each good hit.
/// </summary>
public sealed class MiniGameRarityProgressComponent : Component
{
    static readonly Rarity[] Demonstration = [Rarity.Uncommon, Rarity.Rare, Rarity.Epic, Rarity.Legendary];

    /// <summary>The start of the dial, in degrees counterclockwise from the right.</summary>
    [Authored("start")]
    float _startAngleOffset;

    [Authored("radius")]
    float _cursorRadius;

    [Authored("cursor")]
    RectTransform _rarityCursorTransform;

    [Authored("cursorImage")]
    Graphic _rarityCursorImage;

    [Authored("ground")]
    ImageComponent _craftingItemRarity;

    [Authored("dial")]
    SceneObject _parentObject;

    [Authored("rings")]
    List<RarityState> Rarities = [];
    readonly List<RarityState> _currentRarities = [];
    CacheDataController _cacheDataController;
    SpecialReactiveProperty<UISettings> _uiSettings;
    int _shownRarity;

    [Inject]
    void Construct(CacheDataController cacheDataController, SpecialReactiveProperty<UISettings> uiSettings)
    {
        _cacheDataController = cacheDataController;
        _uiSettings = uiSettings;
    }

    /// <summary>Prepares the dial. An offer has at least one result, and never two of the same rarity.</summary>
    public void InitRarities()
    {
        _shownRarity = 0;
        foreach (var ring in Rarities)
            ring.RarityImage.FillAmount = 0;
        _currentRarities.Clear();

        // There is no cache if the dial is tested alone.
        bool isTest = _cacheDataController == null;
        IEnumerable<Rarity> possibleRarities = Demonstration;
        if (!isTest)
        {
            var offer = _cacheDataController.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
            possibleRarities = (offer?.PossibleResult ?? []).Select(item => item.ItemRarity);
        }
        foreach (var rarity in possibleRarities)
        {
            var ring = Rarities.Find(ring => ring.Rarity == rarity);
            if (ring != null)
                _currentRarities.Add(ring);
        }
        _currentRarities.Sort();

        // With a single rarity, there is no progress to show.
        bool isDialNeeded = _currentRarities.Count != 1;
        if (!isTest)
            _parentObject.SetActive(isDialNeeded);
        if (!isDialNeeded)
            return;

        // Each ring is shorter than the one below it, of which a section stays visible.
        for (int i = 0; i < _currentRarities.Count; i++)
            _currentRarities[i].RarityImage.FillAmount = 1 - i / (float)_currentRarities.Count;
    }

    public void UpdateRarityProgress(Scenario scenario)
    {
        // In a test run, which has no rarities, the cursor stays at the end of the dial.
        float fraction = 1;
        if (_currentRarities.Count > 0)
        {
            int lowest = (int)_currentRarities[0].Rarity;
            fraction = (scenario.MainItem.RarityProgress - lowest) / _currentRarities.Count;
        }

        float angle = _startAngleOffset - Math.Clamp(fraction, 0, 1) * 360;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        _rarityCursorTransform.AnchoredPosition = new Vector2(cos, sin) * _cursorRadius;
        _rarityCursorTransform.LocalEuler = new(0, 0, angle + 90);

        int rarity = scenario.MainItem.ResultRarityIndex;
        if (rarity == _shownRarity)
            return;
        var look = _uiSettings?.Value?.GetRaritySettings((Rarity)rarity);
        if (look == null)
            return;

        _shownRarity = rarity;
        _craftingItemRarity.SetOutput(look.ItemBackground);
        _rarityCursorImage.Color = look.MiniGameCursorRarityBackground;
    }
}
