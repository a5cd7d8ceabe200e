namespace Korvo.Game.Controllers;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>Where things are on a fighter. Ask <see cref="IsAvailable"/> first.</summary>
public interface IUnitWorldPoints
{
    bool IsAvailable { get; }
    IPositioned TopPointPositioned { get; }

    [Unused]
    IPositioned AttackPointPositioned { get; }
    Transform UnitRoot { get; }
    Transform GetPoint(string name, bool canBeEmpty = false, bool isNeedGetChildPoint = false);
}
