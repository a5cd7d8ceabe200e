namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Deletes packs that are no longer in the catalogue. Errors are ignored.</summary>
public sealed class RemoveOldBundlesTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        var check = ContentSystem.CheckForCatalogUpdates();
        check.Completed += _ =>
        {
            if (check.Result is { Count: > 0 } changedCatalogs)
            {
                // Cleaning deletes the packs that are not in the catalogues, so these must be up to date.
                VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "Load catalog ");
                ContentSystem.UpdateCatalogs(changedCatalogs).Completed += _ => Clean();
            }
            else
            {
                Clean();
            }
        };
    }

    void Clean()
    {
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "Clean bundle cache");
        var clean = ContentSystem.CleanCache();
        clean.Completed += _ =>
        {
            VantorLog.Log(LogCategory.RESOURCE_SYSTEM, clean.Result ? "Clean Bundle DONE " : "nothing to clean");
            TaskComplete();
        };
    }
}
