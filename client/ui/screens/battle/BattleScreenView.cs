namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// What lies at the lower edge during a fight: its speed, the spells, and the developers' controls for going step by
/// step.
/// </summary>
public sealed class BattleScreenView : BaseWindow
{
    const int SpellPulses = 5;

    [Authored("stepToggle")]
    SceneObject _stepBattleToggle;

    [Authored("nextStep")]
    SceneObject _nextButtonBattle;

    [Authored("normal")]
    SceneObject _buttonSpeedNormal;

    [Authored("faster")]
    SceneObject _buttonSpeedFaster;

    [Authored("fastest")]
    SceneObject _buttonSpeedFastest;

    [Authored("spells")]
    CanvasGroup _spellsCanvasGroup;
    BattleInviteCallbackModel _invite;
    BattleSpeedController _speedController;

    [Inject]
    void Construct(BattleInviteCallbackModel invite, BattleSpeedController speedController)
    {
        _invite = invite;
        _speedController = speedController;
    }

    protected override void Started()
    {
        base.Started();
        // The chosen speed, not the present one: this window is made just before the fight, which is the first to run
        // faster.
        _speedController.PreBattleSpeed.Subscribe(ShowSpeed).AddTo(Object);
        _stepBattleToggle.SetActive(
            _invite is { Type: BattleType.PVE or BattleType.GRIND or BattleType.EVENT, Debug: true, Step: false }
        );
        _nextButtonBattle.SetActive(_invite.Step);
    }

    public void StepBattleTurnChange(bool isOn)
    {
        _nextButtonBattle.SetActive(isOn);
        Raise(BATTLE_STEP_CHANGE);
    }

    public override bool HandleBackButton()
    {
        Raise(BATTLE_BACK);
        return true;
    }

    /// <summary>Draws the eye to the spells.</summary>
    [Unused]
    public void AnimateSpells()
    {
        var pulses = new Sequence().Unscaled().OwnedBy(this);
        for (int i = 0; i < SpellPulses; i++)
            pulses.Append(_spellsCanvasGroup.FadeTo(0.6f, 0.25f)).Append(_spellsCanvasGroup.FadeTo(1, 0.25f));
    }

    void ShowSpeed(int speed)
    {
        _buttonSpeedNormal.SetActive(speed == 1);
        _buttonSpeedFaster.SetActive(speed == 2);
        _buttonSpeedFastest.SetActive(speed == 3);
    }
}
