namespace Korvo.Battle.BattleUnit;

/// <summary>
/// Can be hidden for two reasons: while it loads ("service"), or by a rule of the game. When it has loaded, it stays
/// hidden if a rule hides it.
/// </summary>
public interface IVisualEntity
{
    void ShowEntity(bool isServiceShow);

    void HideEntity(bool isServiceHide);
}
