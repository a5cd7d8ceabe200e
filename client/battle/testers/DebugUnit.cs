namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.WorldSpace;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>In a debug battle, marks the cell where a unit is on the server. Its body may not be there yet.</summary>
public sealed class DebugUnit : Component
{
    const string Address = "DebugUnit";

    IBattleUnit _battleUnit;
    WorldGrid _grid;
    SceneObject _debugModel;

    [Inject]
    void Construct(IBattleUnit battleUnit, WorldGrid grid)
    {
        _battleUnit = battleUnit;
        _grid = grid;
        ResourceManager.Instance.Instantiate(Address, new(Transform)).AddTo(Object).OnLoadComplete += task =>
        {
            _debugModel = task.Handle.Result;
            _debugModel?.AsGroundMark().SetColor("_BaseColor", battleUnit.DebugColor);
        };
    }

    protected override void Frame()
    {
        if (_debugModel)
            _debugModel.Transform.Position = _grid.GetCellWorldPosition(_battleUnit.BattleEntity.Position);
    }
}
