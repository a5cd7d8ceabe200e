namespace Korvo.UI;

using Korvo.Game.Controllers;

/// <summary>"EnchantsController": the enchantment that is about to go onto a piece.</summary>
public sealed class EnchantsControllerSource(EnchantsController enchantsController)
    : DataSource<EnchantsController>(enchantsController);
