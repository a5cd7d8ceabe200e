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
/// The research tree. The level of the school unlocks its columns. A panel at the right describes the selected
/// technology. The background of the tree has a file of its own.
/// </summary>
public sealed partial class TechnologyScreenView : BaseWindow
{
    public const string NodeName = "TechnologyScreenNode";

    const float SlideTime = 0.25f;
    const float HiddenX = 200;

    /// <summary>
    /// The distance from the left edge of the screen to the technology to which the tree scrolls, as a multiple of that
    /// technology's width.
    /// </summary>
    const float LastTechnologyGap = 1.4f;
    const string PanelShowed = "TechnologySidePanelShowed";
    const string PanelHidden = "TechnologySidePanelHidden";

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

        // Closes the panel of an earlier visit, which would then deselect the technology. If there is one, the panel
        // opens again below, before that happens.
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
            Clock.NextFrame(() => ShowArrow(isShown: true), this); // CrossView may receive the same message later.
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

    /// <summary>Scrolls to the selected technology or, without one, to the first that is not complete.</summary>
    void ScrollToLastTechnology()
    {
        if (!_treeView)
            return;

        var node = SelectedNode ?? _treeView.GetLastLearnedTransform();
        if (node == null) // All technologies are complete, or the tree has no nodes yet.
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

    /// <summary>The edges in world units.</summary>
    static (float Left, float Right) Edges(RectTransform rect)
    {
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        return (corners[0].X, corners[2].X);
    }

    // ---- the panel ----

    /// <summary>Closes the panel and deselects the technology.</summary>
    public void HideTechnologyDetails() => ShowDetailsPanel(isShowing: false, node: null);

    /// <summary>
    /// Slides the panel in or out. The tree becomes narrower or wider, so that both fit into the window.
    /// </summary>
    /// <param name="node">The node of the technology that the panel describes; null if it closes.</param>
    void ShowDetailsPanel(bool isShowing, RectTransform node)
    {
        _animationSequence?.Kill();
        _isDetailsPanelShowed = isShowing;
        ShowArrow(isShowing);
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Insert(0, Slide(_detailsPanelTransform, isShowing ? -PanelWidth : HiddenX))
            .InsertCallback(SlideTime, OnPanelMoved);
        if (_technologyTreeObject)
            _animationSequence.Insert(0, ResizeTree(isShowing ? -PanelWidth : 0));
        if (node != null)
            ScrollIntoView(node);
    }

    void OnPanelMoved()
    {
        if (_scrollRect)
            _scrollRect.Enabled = true; // ScrollIntoView has disabled it.
        if (!_isDetailsPanelShowed)
            _cacheDataController.AddCacheData(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME, data: null);
        Raise(_isDetailsPanelShowed ? PanelShowed : PanelHidden);
    }

    Tween ResizeTree(float sizeDelta) =>
        Tween
            .To(
                () => _technologyTreeObject.SizeDelta.X,
                x => _technologyTreeObject.SizeDelta = new(x, 0),
                sizeDelta,
                SlideTime,
                Ease.Linear
            )
            .OwnedBy(_technologyTreeObject);

    /// <summary>Scrolls the tree to the left, together with the panel, if the panel would cover this node.</summary>
    void ScrollIntoView(RectTransform node)
    {
        _scrollRect.Enabled = false;
        var (left, right) = Edges(Object.Rect);
        float unitsInWorldUnit = Object.Rect.Size.X / (right - left);
        float spaceAtRight = (Edges(_scrollRect.VisibleRect).Right - Edges(node).Right) * unitsInWorldUnit;
        float shift = spaceAtRight - PanelWidth;
        if (shift >= 0)
            return;

        float x = _scrollRect.Content.AnchoredPosition.X + shift;
        _animationSequence.Insert(0, Slide(_scrollRect.Content, x)).Insert(0, Slide(_backgroundContent, x));
    }

    static Tween Slide(RectTransform rect, float x) =>
        rect.SlideTo(new(x, rect.AnchoredPosition.Y), SlideTime, Ease.Linear);
}
