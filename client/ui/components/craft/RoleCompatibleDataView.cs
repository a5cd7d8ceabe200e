/*
 * Looks up the selected hero in the cache each time data arrives, and sets the mark from that
 * hero's role.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Marks gear that the selected hero's class cannot use.</summary>
public sealed class RoleCompatibleDataView : AbstractDataView
{
    [Authored("mark")]
    SceneObject _controlledObject;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    /// <summary>
    /// Null, other data, no selected unit or a unit without a ClassRole hides the mark.
    /// </summary>
    protected override void SetOutput(object obj) =>
        _controlledObject.SetActive(
            obj is ItemArtifact gear
                && _cacheDataController.GetData(UIConst.SELECTED_UNIT_CACHE_NAME) is PlayerUnit { ClassRole: { } role }
                && !gear.IsCompatibleWithRole(role.Id)
        );
}
