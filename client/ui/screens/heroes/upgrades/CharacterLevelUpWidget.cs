namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The panel with which the player raises a hero's level, by one or by several levels.</summary>
public sealed class CharacterLevelUpWidget : BaseCharacterUpWidget
{
    /// <summary>
    /// The captions of the second column. While it slides to the left, "next" is replaced by "current".
    /// </summary>
    [Authored("nowCaption")]
    SceneObject _currentLevelLabel;

    [Authored("nextCaption")]
    SceneObject _nextLevelLabel;

    [Authored("many")]
    SceneObject _manyUpgradesObject;

    [Authored("manyButton")]
    Button _manyLevelsButton;

    UIMessenger _uiMessenger;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(UIMessenger uiMessenger, ShopStorage shopStorage)
    {
        _uiMessenger = uiMessenger;
        _shopStorage = shopStorage;
    }

    public override void ResetPositions()
    {
        base.ResetPositions();
        ShowCaption(isReached: false);
        SetManyUpgradesVisibility(isVisible: false);
        SetAdditionalButtonsInteractableStatus(isInteractable: true);
    }

    public override void PlayFirstPhaseUpgradeAnimation(Action onAnimationComplete)
    {
        base.PlayFirstPhaseUpgradeAnimation(onAnimationComplete);
        ShowCaption(isReached: true);
    }

    public override void PlaySecondPhaseUpgradeAnimation()
    {
        base.PlaySecondPhaseUpgradeAnimation();
        ShowCaption(isReached: false);
    }

    public override void SetAdditionalButtonsInteractableStatus(bool isInteractable) =>
        _manyLevelsButton.Interactable = isInteractable;

    public void SetManyUpgradesVisibility(bool isVisible) => _manyUpgradesObject.SetActive(isVisible);

    /// <summary>Opens the shop. When the player returns, the same hero is shown.</summary>
    public void GoToShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        _uiMessenger.Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    void ShowCaption(bool isReached)
    {
        _currentLevelLabel.SetActive(isReached);
        _nextLevelLabel.SetActive(!isReached);
    }
}
