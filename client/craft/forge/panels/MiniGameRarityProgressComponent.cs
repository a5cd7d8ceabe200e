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

    /// <summary>Prepares the dial for the possible results of the offer.</summary>
    public void InitRarities()
    {
        _shownRarity = 0;

        // The dial can also be tested alone, without the game's services.
        if (_cacheDataController == null)
        {
            ShowRings(Demonstration);
            return;
        }

        var offer = _cacheDataController.GetData<MiniGameRequestEntity>(UIConst.SELECTED_MINI_GAME_CACHE_NAME);
        ShowRings((offer?.PossibleResult ?? []).Select(item => item.ItemRarity));
        bool isRarityCertain = _currentRarities.Count == 1;
        _parentObject.SetActive(!isRarityCertain);
    }

    void ShowRings(IEnumerable<Rarity> rarities)
    {
        foreach (var ring in Rarities)
            ring.RarityImage.FillAmount = 0;

        _currentRarities.Clear();
        _currentRarities.AddRange(Rarities.Where(ring => rarities.Contains(ring.Rarity)).Order());

        // Each ring is shorter than the one below it, of which a section stays visible.
        for (int i = 0; i < _currentRarities.Count; i++)
            _currentRarities[i].RarityImage.FillAmount = 1 - i / (float)_currentRarities.Count;
    }

    public void UpdateRarityProgress(Scenario scenario)
    {
        MoveCursor(scenario.MainItem.RarityProgress);
        ShowRarity(scenario.MainItem.ResultRarityIndex);
    }

    /// <param name="rarityProgress">The reached rarity. Its fraction is the progress to the next one.</param>
    void MoveCursor(float rarityProgress)
    {
        // Only called in a run with an offer. It has a result for each rarity between the lowest and the highest one.
        float lowest = (float)(_currentRarities.FirstOrDefault()?.Rarity ?? Rarity.None);
        float fraction = (rarityProgress - lowest) / _currentRarities.Count;

        float angle = _startAngleOffset - Math.Clamp(fraction, 0, 1) * 360;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        _rarityCursorTransform.AnchoredPosition = new Vector2(cos, sin) * _cursorRadius;
        _rarityCursorTransform.LocalEuler = new(0, 0, angle + 90);
    }

    void ShowRarity(int rarity)
    {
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
