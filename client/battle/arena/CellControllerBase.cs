namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>A displayed cell of the arena, with the prop that stands on it.</summary>
public class CellControllerBase : Component
{
    public int X;
    public int Y;
    public CellType Type;

    public string PropName { get; private set; }
    public SceneObject PropsObject { get; private set; }
    public GridPosition Cell => new(X, Y);

    /// <summary>Null outside debug battles.</summary>
    public virtual DebugPathObject DebugPathObject => null;
    public bool IsObstacle => Type is CellType.Blocked or CellType.BlockedButHole;

    /// <summary>Updates the colour that shows whether a hero can be placed on the cell.</summary>
    /// <param name="ghostCell">
    /// The cell of the hero who is being placed; <see cref="WorldGrid.NoCell"/> if there is none.
    /// </param>
    public virtual void SetCellStatus(GridPosition ghostCell) { }

    public virtual void BattleStatusUpdate(BattleStatus state) { }

    [Unused]
    public virtual void ClearStatus() { }

    /// <summary>Marks the cell in a debug battle if a unit occupies it.</summary>
    public virtual void SetBusy(bool isBusy, Color debugColor) { }

    /// <param name="rotate">The rotation of the prop in degrees.</param>
    public void UpdateProp(string propName, Action onPropLoaded, int rotate, bool mapIsReflected)
    {
        var rotation = Angles.FromEuler(new(0, mapIsReflected ? -rotate : rotate, 0));
        LoadProp(
            propName,
            Transform.Position,
            prop =>
            {
                // The arena counts all props that have loaded. It also destroys those whose cell is gone.
                onPropLoaded?.Invoke();
                if (!prop || !IsAlive)
                    return;

                prop.Transform.Position = Transform.Position;
                PropName = propName;
                PropsObject = prop;
                if (mapIsReflected)
                    prop.Transform.LocalScale *= new Vector3(-1, 1, 1);
            },
            rotation
        );
    }

    protected virtual void LoadProp(
        string address,
        Vector3 position,
        Action<SceneObject> onLoaded,
        Quaternion rotation
    ) { }
}
