namespace Korvo.Game.Controllers;

using Korvo.Battle;
using Korvo.Engine;

/// <summary>The positions of points on a unit. Check <see cref="IsAvailable"/> before you use them.</summary>
public interface IUnitWorldPoints
{
    bool IsAvailable { get; }
    IPositioned TopPointPositioned { get; }

    [Unused]
    IPositioned AttackPointPositioned { get; }
    Transform UnitRoot { get; }
    Transform GetPoint(string name, bool canBeEmpty = false, bool isNeedGetChildPoint = false);
}
