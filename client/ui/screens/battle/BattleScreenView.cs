namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The controls during a fight: the speed, the spells, and the step-by-step mode for developers.</summary>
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
    RemoteBattleModel _battleModel;

    [Inject]
    void Construct(
        BattleInviteCallbackModel invite,
        BattleSpeedController speedController,
        RemoteBattleModel battleModel
    )
    {
        _invite = invite;
        _speedController = speedController;
        _battleModel = battleModel;
    }

    protected override void Started()
    {
        base.Started();
        SubscribeToSpeed();
        bool canSwitchToSteps =
            _invite is { Type: BattleType.PVE or BattleType.GRIND or BattleType.EVENT, Debug: true, Step: false };
        _stepBattleToggle.SetActive(canSwitchToSteps);
        _nextButtonBattle.SetActive(_invite.Step);
    }

    public void StepBattleTurnChange(bool isOn)
    {
        _nextButtonBattle.SetActive(isOn);
        Raise(BATTLE_STEP_CHANGE); // The server switches to the other mode.
    }

    public override bool HandleBackButton()
    {
        Raise(BATTLE_BACK);
        return true;
    }

    /// <summary>Lets the spells pulse, to draw the player's attention to them.</summary>
    [Unused]
    public void AnimateSpells()
    {
        var pulses = new Sequence().Unscaled().OwnedBy(this);
        for (int i = 0; i < SpellPulses; i++)
            pulses.Append(_spellsCanvasGroup.FadeTo(0.6f, 0.25f)).Append(_spellsCanvasGroup.FadeTo(1, 0.25f));
    }

    /// <summary>
    /// Keeps the speed button up to date. It shows the speed of the fight until the player chooses one, and from then
    /// on his choice, because the fight changes its speed only when the server answers.
    /// </summary>
    void SubscribeToSpeed()
    {
        var fightSpeed = _speedController.CurrentSpeed.Subscribe(speed =>
        {
            // Ignores changes after the fight: the speed then returns to normal, which the player has not chosen.
            if (_battleModel.Status.Value < BattleStatus.UpdateEnd)
                ShowSpeed(speed);
        });
        fightSpeed.AddTo(Object);

        foreach (var (index, message) in BattleSpeedController.Messages.Index())
        {
            int speed = index + 1; // The messages are in the order of the speeds.
            _uiMessenger
                .Subscribe(
                    message,
                    _ =>
                    {
                        fightSpeed.Dispose();
                        ShowSpeed(speed);
                    }
                )
                .AddTo(Object);
        }
    }

    void ShowSpeed(int speed)
    {
        _buttonSpeedNormal.SetActive(speed == 1);
        _buttonSpeedFaster.SetActive(speed == 2);
        _buttonSpeedFastest.SetActive(speed == 3);
    }
}
