namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Craft;

/// <summary>Loads the recipes that the player wants to craft by hand.</summary>
public sealed class LoadManualCraftCheckboxesTask(CraftStorage craftStorage, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        craftStorage.ManualCraftCheckboxesStorage.LoadData();
        TaskComplete();
    }
}
