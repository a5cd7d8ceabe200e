namespace Korvo.Battle.BattleUnit;

/// <summary>
/// Is hidden while it loads (a service) or by a rule of the game. The end of a load never reveals what a rule hides.
/// </summary>
public interface IVisualEntity
{
    void ShowEntity(bool isServiceShow);

    void HideEntity(bool isServiceHide);
}
