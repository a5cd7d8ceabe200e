namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;

/// <summary>
/// The fog that hides the opponent's heroes while they are placed. It disappears when the fight begins or a player
/// gives up.
/// </summary>
public sealed class PvPFog : Component
{
    const string ALPHA_SHADER_NAME = "_Alpha";

    /// <summary>The brightness of the fog. Pure white would distract the player while he places his heroes.</summary>
    const float Brightness = 0.78f;

    float _fogHideTime = 0.5f;
    BattleMessenger _battleMessenger;
    bool _isPvP;

    [Inject]
    void Construct(BattleMessenger battleMessenger, BattleInviteCallbackModel invite)
    {
        _battleMessenger = battleMessenger;
        _isPvP = invite.IsPvP;
    }

    protected override void Created()
    {
        if (!_isPvP)
        {
            Object.SetActive(false);
            return;
        }
        Object
            .GetComponentInChildren<Renderer>()
            .Material.SetColor("_BaseColor", new(Brightness, Brightness, Brightness));
        _battleMessenger.Subscribe<ServerStartRoundSignal>(_ => FadeOut()).AddTo(Object);
        _battleMessenger.Subscribe<BattleStatusSignal>(OnStatusChanged).AddTo(Object);
    }

    void OnStatusChanged(BattleStatusSignal signal)
    {
        if (signal.BattleStatus == BattleStatus.End)
            FadeOut();
    }

    void FadeOut()
    {
        var material = Object.GetComponentInChildren<Renderer>().Material;
        Tween
            .Animate(_fogHideTime, share => material.SetFloat(ALPHA_SHADER_NAME, 1 - share))
            .OwnedBy(this)
            .OnComplete(() => Object.SetActive(false));
    }
}
