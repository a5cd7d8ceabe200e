namespace Korvo.Battle.UI;

using Korvo.Battle.BattleUnit;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Lies under a living fighter, so that in a crowd one sees where he stands and for whom.</summary>
public sealed class TeamRing : Component
{
    [Authored]
    SceneObject _friend;

    [Authored]
    SceneObject _foe;

    /// <summary>Only a fighter's own container has him.</summary>
    [Inject]
    void Construct(IBattleUnit unit = null) =>
        unit?.IsAlive.Subscribe(isAlive =>
        {
            _friend.SetActive(isAlive && unit.Team == TeamAttitude.Friendly);
            _foe.SetActive(isAlive && unit.Team == TeamAttitude.Enemy);
        });

    public void Hide()
    {
        _friend.SetActive(false);
        _foe.SetActive(false);
    }
}
