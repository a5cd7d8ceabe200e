/*
 * Draws a progress bar and a choice of two buttons from the clan's boss data. It listens for
 * updates only while it is enabled, so OnEnabled also redraws at once to catch up on changes
 * missed before. The public methods only pass the player's actions on, to the messenger, the clan
 * controller or the shop.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shows how close the clan is to its next boss chest, with a button that starts the battle. If the player cannot pay
/// the price, there is a button to the shop instead.
/// </summary>
public sealed class ClanBossChestWidget : Component
{
    [Authored]
    float _progressBarMinValue = 17;

    [Authored]
    float _progressBarMaxValue = 443.5f;

    [Authored("bar")]
    RectTransform _progressBar;

    [Authored("barImage")]
    Image _progressBarImage;

    [Authored("fight")]
    SceneObject _fightButton;

    [Authored("bank")]
    SceneObject _bankButton;

    ClansController _clansController;
    ClansStorage _clansStorage;
    UIMessenger _uiMessenger;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(
        ClansController clansController,
        ClansStorage clansStorage,
        UIMessenger uiMessenger,
        ShopStorage shopStorage
    )
    {
        _clansController = clansController;
        _clansStorage = clansStorage;
        _uiMessenger = uiMessenger;
        _shopStorage = shopStorage;
    }

    public ClanBossData BossData => _clansStorage.BossData;

    protected override void OnEnabled()
    {
        _uiMessenger.Subscribe(UPDATE_CLAN_BOSS_CHEST, UpdateUI);
        UpdateUI(null);
    }

    protected override void OnDisabled() => _uiMessenger.Unsubscribe(UPDATE_CLAN_BOSS_CHEST, UpdateUI);

    public void StartBossBattle() => _uiMessenger.Raise(SHOW_CLAN_BOSS_BATTLE_START_WARNING_POPUP);

    public void CollectChestReward() => _clansController.CollectChestReward();

    public void GoToShop()
    {
        // The category is selected before the message, so it is already set when the shop screen
        // is asked for.
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        _uiMessenger.Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    void UpdateUI(UIMessage message)
    {
        if (BossData is not { } boss)
            return;

        // The cast makes this a float division, which keeps the fraction and turns 0 / 0 into NaN.
        // With 700 clan wounds, 500 current chest wounds and 400 per chest, progress is 200 / 400
        // = 0.5.
        float progress = (float)(boss.ClanWounds - boss.CurrentChestWounds) / boss.WoundsForChest;
        if (float.IsNaN(progress))
            return; // Without a record of the chest, all these numbers are 0.

        // Progress outside 0 to 1 is clamped, so the bar stays within its two widths; 0.5 gives 17
        // + 0.5 * 426.5 = 230.25.
        float width = float.Lerp(_progressBarMinValue, _progressBarMaxValue, Math.Clamp(progress, 0, 1));
        _progressBar.SizeDelta = _progressBar.SizeDelta with { X = width };
        // At zero the bar still has its minimum width, so the image is hidden.
        _progressBarImage.Enabled = progress > 0;
        _fightButton.SetActive(!boss.PriceTooHigh);
        _bankButton.SetActive(boss.PriceTooHigh);
    }
}
