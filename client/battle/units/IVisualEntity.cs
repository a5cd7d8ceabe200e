namespace Korvo.Battle.BattleUnit;

/// <summary>
/// An entity that is hidden while it is loading ("service"), or by the rules of the game. If the rules hide it, it
/// stays hidden after it has loaded.
/// </summary>
public interface IVisualEntity
{
    void ShowEntity(bool isServiceShow);

    void HideEntity(bool isServiceHide);
}
