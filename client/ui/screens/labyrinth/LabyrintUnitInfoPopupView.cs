namespace Korvo.UI.Window;

using System.Numerics;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Describes a member of the squad, or a unit that can join it. It appears beside the unit's card.</summary>
public sealed class LabyrintUnitInfoPopupView : BaseWindow
{
    const string AddWindow = "AddLabyrinthUnitPopupView";
    const string AddCard = "units_for_add_";
    const string AddButton = "take";
    const string SquadWindow = "LabyrinthScreenView";
    const string SquadCard = "units_";
    const float Gap = 5.5f;

    static readonly Vector2 OffsetFromCard = new(180, -80);

    static readonly Vector2 TallRoom = new(960, 1080);

    /// <summary>The size that this popup and the list of candidates beside it need together.</summary>
    static readonly Vector2 TallRoomForBoth = new(1200, 1080);

    [Authored("frame")]
    RectTransform PopupTransform;

    [Authored("pointers")]
    RectTransform PointersTransform;

    [Authored("leftPointer")]
    SceneObject LeftPointer;

    [Authored("rightPointer")]
    SceneObject RightPointer;

    [Authored("buttons")]
    SceneObject Buttons;

    [Authored("take")]
    SceneObject TakeButton;

    [Authored("health")]
    SceneObject HealthBar;

    [Authored("longHealth")]
    SceneObject HealthBarLong;

    CacheDataController _cache;
    LabyrinthController _labyrinthController;
    TransformsController _transformsController;
    ShopStorage _shopStorage;
    bool _isNeedGoToShop;
    bool _isUnitChosen;

    [Inject]
    void Construct(
        CacheDataController cache,
        LabyrinthController labyrinthController,
        TransformsController transformsController,
        ShopStorage shopStorage
    )
    {
        _cache = cache;
        _labyrinthController = labyrinthController;
        _transformsController = transformsController;
        _shopStorage = shopStorage;
    }

    LabyrinthUnit Unit => _cache.GetData(UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME) as LabyrinthUnit;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isNeedGoToShop = false;
        _isUnitChosen = false;
        RepositionPopup();
    }

    /// <summary>Moves the popup, because in a window of another size the unit's card has another position.</summary>
    protected override void RectChanged() => Clock.NextFrame(RepositionPopup, this);

    bool IsForAdd =>
        _cache.GetData(UIConst.LABYRINTH_UNIT_POPUP_INFO_OPTIONS_CACHE_NAME) is Options { IsUnitForAdd: true };

    void RepositionPopup()
    {
        bool isForAdd = IsForAdd;
        GetComponent<Room>().NeededInPortrait = isForAdd ? TallRoomForBoth : TallRoom;
        Buttons.SetActive(!isForAdd);
        TakeButton.SetActive(isForAdd);
        HealthBar.SetActive(!isForAdd);
        HealthBarLong.SetActive(isForAdd);

        var card = _transformsController.GetTransform(
            new()
            {
                ViewName = isForAdd ? AddWindow : SquadWindow,
                ObjectName = (isForAdd ? AddCard : SquadCard) + Unit?.Id,
            }
        );
        if (!card)
            return;

        PopupTransform.Position = card.Position;
        PopupTransform.AnchoredPosition += OffsetFromCard;

        // Keeps the popup inside the limits.
        var limits = TransformForTooltips.OrNull() ?? Object.Rect;
        Move(0, Math.Min(limits.LocalRect.Top - GetBounds().Top, 0));
        Move(0, Math.Max(limits.LocalRect.Bottom - GetBounds().Bottom, 0));
        float overhang = GetBounds().Right - limits.LocalRect.Right;
        bool isFlipped = isForAdd && overhang > 0;
        if (isFlipped)
            Move(-PopupTransform.LocalRect.Width - Gap, 0);
        else if (overhang > 0)
            Move(-overhang, 0);

        LeftPointer.SetActive(!isFlipped);
        RightPointer.SetActive(isFlipped);
        PointersTransform.Position = PointersTransform.Position with { Y = card.Position.Y };
        PointersTransform.AnchoredPosition += new Vector2(0, OffsetFromCard.Y);

        Rect GetBounds() => PopupTransform.GetBoundsIn(limits);
        void Move(float x, float y) => PopupTransform.AnchoredPosition += new Vector2(x, y);
    }

    public void HealSelectedUnit()
    {
        _labyrinthController.HealUnit(Unit, isHealFromBuilding: false);
        GameEventMessage.SendBack(Object);
    }

    /// <summary>Adds the unit to the squad, like the button below the cards in the other window.</summary>
    public void TakeAlong()
    {
        _isUnitChosen = true;
        GameEventMessage.SendBack(Object);
    }

    /// <summary>
    /// Called for a tap outside the popup. Usually closes the popup. If the tap hits the button of the window below,
    /// adds the unit, because that button looks enabled.
    /// </summary>
    public void TapBeside()
    {
        var addButton = _transformsController.GetTransform(new() { ViewName = AddWindow, ObjectName = AddButton });
        bool hitsAddButton = IsForAdd && addButton?.Contains(PlayerInput.Pointer) == true;
        if (hitsAddButton)
            TakeAlong();
        else
            GameEventMessage.SendBack(Object);
    }

    public void GoToShop()
    {
        SelectShopCategory();
        _isNeedGoToShop = true;
        GameEventMessage.SendBack(Object);
    }

    public void SelectShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_TICKETS_ID);

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _gameMessenger.RaiseEvent(new ClearSelectedLabyrinthUnitSignal());
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isNeedGoToShop)
            Raise(SHOW_SHOP_SCREEN_VIEW);
        if (_isUnitChosen)
            Raise(LABYRINTH_UNIT_CHOSEN);
        _isNeedGoToShop = false;
        _isUnitChosen = false;
    }

    /// <summary>Passed to the popup through the UI cache.</summary>
    public sealed class Options
    {
        public bool IsUnitForAdd;
    }
}
