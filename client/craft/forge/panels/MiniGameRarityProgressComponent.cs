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

    public void InitRarities()
    {
        _shownRarity = 0;
        foreach (var ring in Rarities)
            ring.RarityImage.FillAmount = 0;
        _currentRarities.Clear();
        var offer = _cacheDataController?.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        var reachable =
            _cacheDataController == null
                ? Demonstration
                : (offer?.PossibleResult ?? []).Select(item => item.ItemRarity);
        foreach (var rarity in reachable)
            if (Rarities.Find(ring => ring.Rarity == rarity) is { } ring)
                _currentRarities.Add(ring);
        _currentRarities.Sort();
        if (_cacheDataController != null)
            _parentObject.SetActive(_currentRarities.Count != 1);
        if (_currentRarities.Count == 1)
            return;
        for (int i = 0; i < _currentRarities.Count; i++)
            _currentRarities[i].RarityImage.FillAmount = 1 - i / (float)_currentRarities.Count;
    }

    public void UpdateRarityProgress(Scenario scenario)
    {
        int lowest = _currentRarities is [var first, ..] ? (int)first.Rarity : 0;
        float share = (Math.Abs(scenario.MainItem.RarityProgress) - lowest) / _currentRarities.Count;
        float angle = _startAngleOffset + (share < 0 ? 0 : Math.Min(share, 1) * -360);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        _rarityCursorTransform.AnchoredPosition = new Vector2(cos, sin) * _cursorRadius;
        _rarityCursorTransform.LocalEuler = new(0, 0, angle + 90);

        int rarity = scenario.MainItem.ResultRarityIndex;
        if (rarity == _shownRarity || _uiSettings?.Value?.GetRaritySettings((Rarity)rarity) is not { } look)
            return;
        _shownRarity = rarity;
        _craftingItemRarity.SetOutput(look.ItemBackground);
        _rarityCursorImage.Color = look.MiniGameCursorRarityBackground;
    }
}
