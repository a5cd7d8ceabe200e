/*
 * Works out one verdict for the whole recipe and shares it with the view of each spawned
 * ingredient. Data and elements may arrive in either order: SetOutput stores the status and pushes
 * it to the known targets, while the spawn handler passes the stored status to each new one.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.GrindBattles;

/// <summary>
/// Component of a list of ingredients. It tells each element whether expeditions can fetch everything that is missing.
/// </summary>
public sealed class RecipeIngredientStatusAfterSpawnDataView : AbstractDataView
{
    [Authored("list")]
    AbstractPrefabSpawnerDataView _spawner;
    readonly Dictionary<int, RecipeIngredientDataView> _targets = [];
    /// <summary>
    /// Holds the enum's zero value until the first list arrives.
    /// </summary>
    AvailableType _fastGrindStatus;
    ArtifactsStorage _artifactsStorage;
    GrindBattlesStorage _grindBattlesStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage, GrindBattlesStorage grindBattlesStorage)
    {
        _artifactsStorage = artifactsStorage;
        _grindBattlesStorage = grindBattlesStorage;
    }

    protected override void Created()
    {
        _spawner.OnObjectAdded += (index, element) =>
        {
            var target = element.GetComponentInChildren<RecipeIngredientDataView>();
            _targets[index] = target;
            UpdateElement(target);
        };
        _spawner.OnObjectRemoved += (index, _) => _targets.Remove(index);
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not List<ItemBase> items)
            return;
        // Only the missing items decide the status; ingredients in sufficient supply do not affect
        // it.
        var missingItems = _artifactsStorage.GetUnavailableItems(items);
        _fastGrindStatus = _grindBattlesStorage.FastGrindLogic.GetItemsStatus(missingItems);
        foreach (var target in _targets.Values)
            UpdateElement(target);
    }

    /// <summary>
    /// Skips a target that is null or destroyed. Any status other than FastGrind is passed on as
    /// false.
    /// </summary>
    void UpdateElement(RecipeIngredientDataView target) =>
        target.OrNull()?.SetAvailableFastGrind(_fastGrindStatus == AvailableType.FastGrind);
}
