namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Presentation;

/// <summary>Marks where a screen shows rewards, and lets their icons fly from there to the matching counter.</summary>
public sealed class FlyItemComponent : Component, IPrefabCollectionOwner
{
    [Authored("start")]
    RectTransform _startTransform;

    [Authored]
    PrefabsCollection _flyingCollection;

    [Authored("to")]
    FlyingResourceTarget _target;

    /// <summary>Whether the icons start one after another.</summary>
    [Authored("chain")]
    bool _chainSpawn;

    /// <summary>Whether the icons pop up around the start and shake before they fly.</summary>
    [Authored("burst")]
    bool _isImprovedBurst;

    [Unused]
    bool _createTargetObject;

    [Unused]
    bool _overrideStartSize;

    [Unused]
    bool _scaleToTargetSize;

    /// <summary>
    /// Whether gold, gems and food fly to their own counters instead of the one that is set here. Premium, which has no
    /// counter, then does not fly.
    /// </summary>
    [Authored("sorts")]
    bool _allowSwitchTarget;
    FlyResourceController _flyResourceController;

    [Inject]
    void Construct(FlyResourceController flyResourceController) => _flyResourceController = flyResourceController;

    [Unused]
    public PrefabsCollection GetPrefabsCollection() => _flyingCollection;

    public StartPointData CreateStartPointData(RectTransform startRect)
    {
        var centre = FlyResourceSpawner.GetCenterPosition(startRect);
        var upperLeftCorner = new Vector2(0, UiSpace.WindowSize.Y); // Y points up.
        return new()
        {
            OriginalObjectPosition = centre,
            LocalPosition = UiSpace.ToUnits(centre) - upperLeftCorner,
            AnchorMin = startRect.AnchorMin,
            AnchorMax = startRect.AnchorMax,
            Size = startRect.Size,
            OverrideSize = _overrideStartSize,
            ScaleToTargetSize = _scaleToTargetSize,
            ChainSpawn = _chainSpawn,
            IsImprovedBurst = _isImprovedBurst,
            CreateTargetObject = _createTargetObject,
        };
    }

    public StartPointData CreateStartPointDataWithoverrideTarget(RectTransform overrideTargetTransform)
    {
        var start = CreateStartPointData(_startTransform);
        start.OverrideTargetTransform = overrideTargetTransform;
        return start;
    }

    // ---- items ----

    public void CreateFlyingItem(ItemBase itemBase) => CreateFlyingItem(itemBase, _startTransform);

    public void CreateFlyingItem(ItemBase itemBase, RectTransform startRect) =>
        CreateFlyingItem(itemBase, CreateStartPointData(startRect));

    public void CreateFlyingItem(ItemBase itemBase, StartPointData startPointData) =>
        CreateFlyingItem(itemBase, otherRarityItem: itemBase, startPointData);

    /// <param name="otherRarityItem">
    /// The reward after its rarity was raised. If it was not raised, the same object as the first parameter.
    /// </param>
    [Unused]
    public void CreateFlyingItem(ItemBase itemBase, ItemBase otherRarityItem, RectTransform startRect) =>
        CreateFlyingItem(itemBase, otherRarityItem, CreateStartPointData(startRect));

    /// <param name="otherRarityItem">
    /// The reward after its rarity was raised. If it was not raised, the same object as the first parameter.
    /// </param>
    public void CreateFlyingItem(ItemBase itemBase, ItemBase otherRarityItem, StartPointData startPointData)
    {
        var target = _allowSwitchTarget ? FindTarget(itemBase) : _target;
        if (target == null)
            return;

        _flyResourceController.CreateFlyingItem(
            itemBase,
            otherRarityItem,
            startPointData,
            target.Value,
            _flyingCollection
        );
    }

    /// <summary>Returns null if the item has no counter.</summary>
    FlyingResourceTarget? FindTarget(ItemBase item) =>
        item switch
        {
            { ItemType: ItemType.PREMIUM or ItemType.SUPER_PREMIUM } => null,
            // Gold has two targets. This one is not replaced by the other.
            { ItemId: PlayerCurrencies.SOFT } when _target == FlyingResourceTarget.GoldCoinsInventory => _target,
            { ItemId: PlayerCurrencies.SOFT } => FlyingResourceTarget.GoldCoins,
            { ItemId: PlayerCurrencies.FOOD } => FlyingResourceTarget.Food,
            { ItemId: PlayerCurrencies.HARD } => FlyingResourceTarget.DiamondCoins,
            _ => _target,
        };

    // ---- heroes, workers and other objects ----

    [Unused]
    public void CreateFlyingItem(BaseUnit baseUnit) => CreateFlyingItem(baseUnit, _startTransform);

    [Unused]
    public void CreateFlyingItem(BaseUnit baseUnit, RectTransform startRect) =>
        CreateFlyingItem(baseUnit, CreateStartPointData(startRect));

    public void CreateFlyingItem(BaseUnit baseUnit, StartPointData startPointData) =>
        _flyResourceController.CreateFlyingItem(baseUnit, startPointData, _target, _flyingCollection);

    /// <summary>For objects that are neither items nor units.</summary>
    public void CreateFlyingItemObject(object obj, StartPointData startPointData) =>
        _flyResourceController.CreateFlyingItem(obj, startPointData, _target, _flyingCollection);
}
