namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Rewards;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the first reward of the queue in a layout for its type, and lets its items fly away.</summary>
public sealed class RewardPopupView : BasePopupView
{
    [Authored("fly")]
    FlyItemComponent _flyComponent;

    RewardModel _rewardModel;
    Transform _flyingElementsTransform;

    // The widget of the current reward. The others are null, except that the widget for mastery is also a rising one.
    BaseRewardWidget _baseRewardWidget;
    CraftOfferWidget _craftOfferWidget;
    BasePurchaseResultWidget _purchaseWidget;
    RisingRewardWidget _risingRewardWidget;
    MasteringRewardResultWidget _masteringRewardResultWidget;

    /// <summary>
    /// Whether the widget determines when and from where the items fly. If not, each flies from its icon in the list
    /// when the popup closes.
    /// </summary>
    bool _isCustomAnimationHandler => _craftOfferWidget || _purchaseWidget || _masteringRewardResultWidget;

    [Inject]
    void Construct(RewardModel rewardModel) => _rewardModel = rewardModel;

    protected override void _prefabsDataView_OnObjectAdded(int index, SceneObject added)
    {
        base._prefabsDataView_OnObjectAdded(index, added);
        _baseRewardWidget = added.GetComponent<BaseRewardWidget>();
        _craftOfferWidget = added.GetComponent<CraftOfferWidget>();
        _purchaseWidget = added.GetComponent<BasePurchaseResultWidget>();
        _risingRewardWidget = added.GetComponent<RisingRewardWidget>();
        _masteringRewardResultWidget = _risingRewardWidget as MasteringRewardResultWidget;
        _masteringRewardResultWidget?.OnHideAnimationStarted += OnHideAnimationStarted;

        _flyingElementsTransform = added.GetComponentInChildren<PrefabsDataView>()?.Transform;
        ShowWidget();
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        ShowWidget(); // The last widget still exists if the popup opens again while it is closing.
    }

    void ShowWidget()
    {
        if (_craftOfferWidget)
            _craftOfferWidget.ShowWidget();
        else if (_purchaseWidget)
            _purchaseWidget.ShowWidget();
    }

    protected override void ShowAnimationComplete()
    {
        if (_baseRewardWidget)
            _baseRewardWidget.SetVerticalNormalizedPosition(); // Back to the top.
        base.ShowAnimationComplete();
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        if (_craftOfferWidget)
        {
            _craftOfferWidget.HideWidget();
            _flyComponent.FlyAllFrom(_craftOfferWidget.GetFlyingItemsTransform(), _rewardModel.CurrentReward);
        }
        else if (!_isCustomAnimationHandler)
        {
            _flyComponent.FlyEachFrom(_flyingElementsTransform, _rewardModel.CurrentReward);
        }
    }

    // Removes the layout, so that the next reward plays its own opening animation, even if it has the same type.
    protected override void HideAnimationComplete()
    {
        _prefabsDataView.SetData(null);
        base.HideAnimationComplete();
    }

    // Continues the queue of rewards if the window is destroyed together with its scene.
    protected override void Destroyed()
    {
        base.Destroyed();
        if (_viewState != ViewState.Hidden)
            Clock.NextFrame(() => Raise(REWARDS_COLLECTED));
    }

    void OnHideAnimationStarted() =>
        _flyComponent.FlyAllFrom(_masteringRewardResultWidget.GetFlyingItemsTransform(), _rewardModel.CurrentReward);

    public override bool HandleBackButton()
    {
        if (_craftOfferWidget && !_craftOfferWidget.IsCanCloseWidget)
            return true;
        if (!_risingRewardWidget || !_risingRewardWidget.IsNeedHandleBackButton)
            return base.HandleBackButton();

        _risingRewardWidget.ShowNextRewardState();
        return true;
    }
}
