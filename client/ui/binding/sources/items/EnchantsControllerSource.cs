namespace Korvo.UI;

using Korvo.Game.Controllers;

/// <summary>The data root "EnchantsController": the enchantments for the selected item.</summary>
public sealed class EnchantsControllerSource(EnchantsController enchantsController)
    : DataSource<EnchantsController>(enchantsController);
