namespace Korvo.Tutorial;

using Korvo.Battle.WorldSpace;
using Korvo.Engine;

/// <summary>Removes the marks from the cells on the player's side.</summary>
[Unused]
public sealed class ClearFriendlyCells : TutorialUnit
{
    GridVisualManager _gridVisualManager;

    [Inject]
    void Construct(GridVisualManager gridVisualManager) => _gridVisualManager = gridVisualManager;

    protected override void InnerAction() => _gridVisualManager.CurrentGrid.Value.ClearFriendlyCells();
}
