namespace Korvo.UI.Window;

using Korvo.Battle.Model;
using Korvo.Battle.UI;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;

/// <summary>
/// The bar at the top of the screen during a battle: the health and power of both sides, the round, the boss's health,
/// and the button that opens the settings.
/// </summary>
public sealed class BattleTopScreenView : BaseWindow
{
    const float TIME = 0.5f;
    const string ROUND_TOP = "battle.round_top";

    [Authored("settings")]
    SceneObject _settingsButton;

    [Authored("roundGroup")]
    CanvasGroup _roundCanvasGroup;

    [Authored("round")]
    UniversalTextComponent _round;

    [Authored("boss")]
    BossHPBarController _bossHPBar;

    [Authored]
    EmoticonsMenu _emoticons;

    RemoteBattleModel _battleModel;
    SpecialReactiveProperty<UISettings> _uiSettings;

    [Inject]
    void Construct(RemoteBattleModel battleModel, SpecialReactiveProperty<UISettings> uiSettings)
    {
        _battleModel = battleModel;
        _uiSettings = uiSettings;
    }

    // The subscriptions last as long as the window is visible, also while it fades out.
    protected override void OnEnabled()
    {
        base.OnEnabled();
        _bossHPBar.Init(_uiSettings.Value, _battleModel.IsBossBattle);
        _battleModel.BossData.HPInPercents.Subscribe(_bossHPBar.SetProgress);
        _battleModel.BossData.WoundsCount.Subscribe(_bossHPBar.UpdateBossHpColors);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _battleModel.BossData.HPInPercents.Unsubscribe(_bossHPBar.SetProgress);
        _battleModel.BossData.WoundsCount.Unsubscribe(_bossHPBar.UpdateBossHpColors);
    }

    public override bool HandleBackButton() => base.HandleBackButton() || _emoticons.HandleBackButton();

    protected override void Started()
    {
        base.Started();
        _battleModel.Status.Subscribe(UpdateInfo).AddTo(Object);
        _settingsButton.SetActive(!_battleModel.IsTutorial);
    }

    /// <summary>
    /// Shows the number of the round while the heroes are placed, if the battle has several rounds. During the fight,
    /// the time is shown here instead.
    /// </summary>
    void UpdateInfo(BattleStatus status)
    {
        if (status is not (BattleStatus.Update or BattleStatus.WaitingForOpponent))
            return;
        _round.SetText(ROUND_TOP.Translate(_battleModel.CurrentStep.Value, _battleModel.MaxStep.Value));
        Tween.KillAll(_roundCanvasGroup);
        _roundCanvasGroup.FadeTo(_battleModel.IsNeedShowRound ? 1 : 0, TIME).Unscaled();
    }
}
