namespace Korvo.Battle.UI;

using Korvo.Battle.BattleUnit;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>The ring under a living unit. In a crowd, it shows the unit's position and side.</summary>
public sealed class TeamRing : Component
{
    [Authored]
    SceneObject _friend;

    [Authored]
    SceneObject _foe;

    /// <summary>The parameter is null if the model does not belong to a unit in a battle.</summary>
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
