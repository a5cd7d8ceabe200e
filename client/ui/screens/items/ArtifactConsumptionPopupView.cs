/*
 * Leads the player through the items of the cached craft plan, sliding the list to the next item
 * after each confirmation. The plan keeps the progress, and this window only tells it to accept
 * one item, accept all or cancel. The window closes when nothing is left to confirm.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Asks for confirmation, item by item, before a craft uses up valuable gear.</summary>
public sealed class ArtifactConsumptionPopupView : BaseWindow
{
    const float StepTime = 0.28f;

    [Authored("pieces")]
    RectTransform _itemsListTransform;

    /// <summary>The distance between two items in the list, in reference units.</summary>
    [Authored("step")]
    float _itemWidth;

    [Authored("all")]
    SceneObject _allButton;

    CacheDataController _cacheDataController;
    Tween _itemAnimation;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    /// <summary>
    /// Looked up at each use and possibly null, so callers have to allow for a missing plan.
    /// </summary>
    CraftDetailedInfo Plan => _cacheDataController.GetData<CraftDetailedInfo>(UIConst.CRAFT_DETAILS_CACHE_NAME);

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // A slide left over from the last showing would otherwise move the list away from the
        // first item again.
        _itemAnimation?.Kill();
        _itemsListTransform.AnchoredPosition = _itemsListTransform.AnchoredPosition with { X = 0 };
        UpdateUseAllButton();
    }

    /// <summary>Hides the button "Use all" at the last item, where it would do the same as "Use this one".</summary>
    void UpdateUseAllButton() => _allButton.SetActive(Plan is { IsLastItemForCraft: false });

    protected override void Destroyed()
    {
        base.Destroyed();
        _itemAnimation?.Kill();
    }

    public void AcceptItemPopup()
    {
        var plan = Plan;
        plan?.AcceptCurrentItemForCraft();
        // A missing plan counts as having no more items, so the window closes instead of getting
        // stuck.
        bool hasMoreItems = plan is { IsItemsForCraftFullyAccepted: false };
        if (!hasMoreItems)
        {
            GameEventMessage.SendBack(Object);
            return;
        }

        UpdateUseAllButton();
        _itemAnimation?.Kill();
        var goal = _itemsListTransform.AnchoredPosition;
        // Calculated from the index and not from the present position, so a click during a slide
        // still leads to the right place: a width of 200 and index 2 give -400.
        goal.X = -_itemWidth * plan.CurrentItemForCraftIndex;
        _itemAnimation = _itemsListTransform.SlideTo(goal, StepTime, Ease.OutSine).Unscaled();
    }

    public void AcceptAllItems()
    {
        Plan?.AcceptAllItmes();
        GameEventMessage.SendBack(Object);
    }

    public void CancelCraft()
    {
        Plan?.CancelConsumptionMode();
        GameEventMessage.SendBack(Object);
    }

    public override bool HandleBackButton()
    {
        // A fully accepted plan is left alone, so that going back does not withdraw a completed
        // confirmation.
        if (Plan is { IsItemsForCraftFullyAccepted: false } plan)
            plan.CancelConsumptionMode();
        return base.HandleBackButton();
    }
}
