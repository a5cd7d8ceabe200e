namespace Korvo.Battle.UI;

using Korvo.Battle.BattleUnit;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>The ring under a living unit. In a crowd it shows where the unit stands and on which side it is.</summary>
public sealed class TeamRing : Component
{
    [Authored]
    SceneObject _friend;

    [Authored]
    SceneObject _foe;

    /// <summary>The unit is null elsewhere than in its own container.</summary>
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
