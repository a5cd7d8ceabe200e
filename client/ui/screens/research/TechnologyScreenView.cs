namespace Korvo.UI;

using System.Numerics;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Game.Technology;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The research tree. The level of the school unlocks its columns, which have a brighter background. A panel at the
/// right describes the selected technology.
/// </summary>
public sealed class TechnologyScreenView : BaseWindow
{
    public const string NodeName = "TechnologyScreenNode";

    /// <summary>How far the background extends beyond the tree.</summary>
    const float OVERSIZE = 2000;
    const float SlideTime = 0.25f;
    const float HiddenX = 200;

    /// <summary>
    /// The distance from the left edge of the screen to the last technology, as a multiple of the technology's width.
    /// </summary>
    const float LastTechnologyGap = 1.4f;
    const string PanelShowed = "TechnologySidePanelShowed";
    const string PanelHidden = "TechnologySidePanelHidden";

    [Authored("ground")]
    RectTransform _backgroundContent;

    [Authored("open")]
    RectTransform _leftBackgroundPart;

    [Authored("closed")]
    RectTransform _rightBackgroundPart;

    [Authored("levels")]
    AbstractPrefabSpawnerDataView _levelSpawner;

    [Authored("levelsRow")]
    LineGroup _levelsLayout;

    [Authored("tree")]
    AbstractPrefabSpawnerDataView _technologyTreeSpawner;

    [Authored("details")]
    RectTransform _detailsPanelTransform;

    CacheDataController _cacheDataController;
    TechnologyStorage _technologyStorage;
    TechnologyController _technologyController;
    PlayerHouses _playerHouses;

    RectTransform _technologyTreeObject;
    ScrollView _scrollRect;
    TechnologyTreeDataView _treeView;

    /// <summary>The right edge of each column; empty until the tree has loaded.</summary>
    List<float> _stepSizes = [];
    List<float> _columnPositions = [];
    float _levelElementSize;
    bool _levelElementSizeMeasured;
    bool _isDetailsPanelShowed;
    bool _isLearning;
    Sequence _animationSequence;

    [Inject]
    void Construct(
        CacheDataController cache,
        TechnologyStorage technologyStorage,
        TechnologyController technologyController,
        PlayerHouses houses
    )
    {
        _cacheDataController = cache;
        _technologyStorage = technologyStorage;
        _technologyController = technologyController;
        _playerHouses = houses;
    }

    TechnologyItem Selected => _cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME);
    RectTransform SelectedNode =>
        Selected is { } technology ? _treeView.OrNull()?.GetNodeTransform(technology.ServerData.Id) : null;
    float PanelWidth => _detailsPanelTransform.Size.X;

    // ---- buttons ----

    public void LevelupTechnology()
    {
        if (!_isLearning && Selected is { } technology)
            _technologyController.LevelupTechnology(technology.ServerData.Id, technology.Level + 1);
    }

    public void HideTechnologyDetails() => ShowDetailsPanel(isShowing: false, node: null);

    /// <summary>Closes the panel first, like the arrow in the corner.</summary>
    public override bool HandleBackButton()
    {
        if (!_isDetailsPanelShowed)
            return base.HandleBackButton();

        HideTechnologyDetails();
        return true;
    }

    public void ShowAdditionalInfoPopup()
    {
        switch (Selected?.AdditionalInfoType)
        {
            case TechnologyAdditionalInfoType.Rune:
                Raise(SHOW_TECHNOLOGY_RUNE_POPUP_NODE);
                break;
            case TechnologyAdditionalInfoType.Levels:
                Raise(SHOW_TECHNOLOGY_DETAILS_POPUP_NODE);
                break;
            case TechnologyAdditionalInfoType.Ring:
                Raise(SHOW_TECHNOLOGY_RING_POPUP_NODE);
                break;
        }
    }

    // ---- showing and hiding ----

    protected override void Created()
    {
        base.Created();
        _levelSpawner.OnObjectAdded += OnLevelElementAdded;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isLearning = false;
        Subscribe(START_TECHNOLOGY_LEVELUP_REQUEST_SENDED, () => _isLearning = true);
        Subscribe(START_TECHNOLOGY_LEVELUP_REQUEST_RECEIVED, () => _isLearning = false);
        Subscribe(TECHNOLOGY_SELECTED, OnTechnologySelected);
        Subscribe(HIDE_SIDE_MENU, OnHideSideMenu);

        if (!_technologyTreeObject)
        {
            // Unsubscribes first, because the tree may have been loading since an earlier visit.
            _technologyTreeSpawner.OnObjectAdded -= OnTreeCreated;
            _technologyTreeSpawner.OnObjectAdded += OnTreeCreated;
        }

        // Closes the panel of an earlier visit. It opens again below if a technology is still selected.
        if (_isDetailsPanelShowed)
            HideTechnologyDetails();
        _levelsLayout.Object.SetActive(_technologyTreeObject);
        ResizeBackground();
        ScrollToLastTechnology();
        ShowSelectedTechnology();
    }

    void ShowSelectedTechnology()
    {
        if (SelectedNode is { } node)
            ShowDetailsPanel(isShowing: true, node);
    }

    protected override void Destroyed()
    {
        _animationSequence?.Kill();
        base.Destroyed();
    }

    /// <summary>Shows the arrow in the corner again, because another screen has replaced it by a cross.</summary>
    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        bool isScreenOpen = message is { IsScreenNode: true, isStarted: false, Node.Name: NodeName };
        if (isScreenOpen && _isDetailsPanelShowed)
            Clock.NextFrame(() => ShowArrow(isShown: true), this);
    }

    void ShowArrow(bool isShown) =>
        _gameMessenger.RaiseEvent(new CrossIconUpdate(isNeedShowArrow: isShown, isNeedUseDarkCross: false));

    void OnTechnologySelected()
    {
        if (!_isDetailsPanelShowed)
            ShowSelectedTechnology();
    }

    void OnHideSideMenu()
    {
        if (_isDetailsPanelShowed)
            HideTechnologyDetails();
    }

    // ---- the tree ----

    void OnTreeCreated(int position, SceneObject tree)
    {
        _technologyTreeSpawner.OnObjectAdded -= OnTreeCreated;
        _technologyTreeObject = tree.Rect;
        _scrollRect = tree.GetComponent<ScrollView>();
        _treeView = tree.GetComponentInChildren<TechnologyTreeDataView>();
        _scrollRect.Changed += _ => ScrollBackground();
        _treeView.ContentSizeUpdated += OnContentSizeUpdated;
    }

    void OnContentSizeUpdated()
    {
        _stepSizes = [.. _treeView.GetColumnSizes()];
        _columnPositions = [.. _treeView.GetColumnPositions()];
        ResizeBackground();
        _levelsLayout.Object.SetActive(true);
        UpdateLevelSpacing();
        ScrollToLastTechnology();
        ShowSelectedTechnology();
    }

    void OnLevelElementAdded(int position, SceneObject element)
    {
        if (!_levelElementSizeMeasured)
        {
            _levelElementSize = UiLayout.GetWantedSize(element.Rect, axis: 0).Preferred;
            _levelElementSizeMeasured = true;
        }
        UpdateLevelSpacing();
    }

    /// <summary>Places the label of each school level above its column.</summary>
    void UpdateLevelSpacing()
    {
        if (_columnPositions.Count <= 2 || !_levelElementSizeMeasured)
            return;

        float columnDistance = _columnPositions[1] - _columnPositions[0];
        _levelsLayout.Spacing = new(columnDistance - _levelElementSize, 0);
    }

    void ScrollBackground() => _backgroundContent.AnchoredPosition = _scrollRect.Content.AnchoredPosition;

    void ScrollToLastTechnology()
    {
        if (!_treeView)
            return;

        var node = SelectedNode ?? _treeView.GetLastLearnedTransform();
        if (node == null) // All technologies are complete, or the tree has not loaded yet.
        {
            _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 1 };
            return;
        }

        _scrollRect.Enabled = false; // Ends a drag.
        var (left, right) = Edges(node);
        float gap = (right - left) * LastTechnologyGap;
        float shift = gap + (Edges(_scrollRect.VisibleRect).Left - left);
        if (shift != 0)
        {
            _scrollRect.Content.Position += new Vector3(shift, 0, 0);
            float x = Math.Clamp(_scrollRect.NormalizedPosition.X, 0, 1);
            _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = x };
        }
        _scrollRect.Enabled = true;
        ScrollBackground();
    }

    static (float Left, float Right) Edges(RectTransform rect)
    {
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        return (corners[0].X, corners[2].X);
    }

    /// <summary>Ends the bright background at the last column that the school has unlocked.</summary>
    void ResizeBackground()
    {
        int schoolLevel = _playerHouses.GetHouseByType(HousesConst.SCHOOL_HOUSE)?.Level.Value ?? 0;
        int lockedColumn = _technologyStorage.GetColumnIndexByBuildingLevel(schoolLevel);
        float treeWidth = _treeView ? _treeView.GetContentSize().X : 0;
        bool isTreeLoaded = _stepSizes.Count > 0;
        if (lockedColumn == 0 || !isTreeLoaded)
        {
            Place(border: -OVERSIZE, openWidth: OVERSIZE, closedWidth: Object.Rect.Size.X + OVERSIZE);
        }
        else if (_technologyStorage.IsMaximumStepReached(lockedColumn))
        {
            float border = treeWidth + OVERSIZE;
            Place(border, openWidth: border + OVERSIZE, closedWidth: OVERSIZE);
        }
        else
        {
            float border = _stepSizes[lockedColumn - 1];
            Place(border, openWidth: border + OVERSIZE, closedWidth: treeWidth + OVERSIZE);
        }

        // The open part ends at the border, where the closed part begins. At the top, they leave 212 and 94 units free.
        void Place(float border, float openWidth, float closedWidth)
        {
            _leftBackgroundPart.AnchoredPosition = new(border, -106);
            _leftBackgroundPart.SizeDelta = new(openWidth, -212);
            _rightBackgroundPart.AnchoredPosition = new(border, -37);
            _rightBackgroundPart.SizeDelta = new(closedWidth, -114);
        }
    }

    // ---- the panel ----

    /// <param name="node">
    /// The technology that the panel describes; null to hide the panel. The tree scrolls so that the panel does not
    /// cover it.
    /// </param>
    void ShowDetailsPanel(bool isShowing, RectTransform node)
    {
        _animationSequence?.Kill();
        _isDetailsPanelShowed = isShowing;
        ShowArrow(isShowing);
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Insert(0, Slide(_detailsPanelTransform, isShowing ? -PanelWidth : HiddenX));

        if (_technologyTreeObject)
            _animationSequence.Insert(
                0,
                Tween
                    .To(
                        () => _technologyTreeObject.SizeDelta.X,
                        x => _technologyTreeObject.SizeDelta = new(x, 0),
                        isShowing ? -PanelWidth : 0,
                        SlideTime,
                        Ease.Linear
                    )
                    .OwnedBy(_technologyTreeObject)
            );
        if (node != null)
            ScrollIntoView(node);

        _animationSequence.InsertCallback(
            SlideTime,
            () =>
            {
                if (_scrollRect)
                    _scrollRect.Enabled = true;
                if (!isShowing)
                    _cacheDataController.AddCacheData(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME, data: null);
                Raise(isShowing ? PanelShowed : PanelHidden);
            }
        );
    }

    /// <summary>Scrolls the tree to the left if the panel would cover this node.</summary>
    void ScrollIntoView(RectTransform node)
    {
        _scrollRect.Enabled = false;
        // The edges are in world units, the panel's width is not.
        float scale = Object.Rect.Size.X / (Edges(Object.Rect).Right - Edges(Object.Rect).Left);
        float spaceAtRight = (Edges(_scrollRect.VisibleRect).Right - Edges(node).Right) * scale;
        float shift = spaceAtRight - PanelWidth;
        if (shift >= 0)
            return;

        float x = _scrollRect.Content.AnchoredPosition.X + shift;
        _animationSequence.Insert(0, Slide(_scrollRect.Content, x)).Insert(0, Slide(_backgroundContent, x));
    }

    static Tween Slide(RectTransform rect, float x) =>
        rect.SlideTo(new(x, rect.AnchoredPosition.Y), SlideTime, Ease.Linear);
}
