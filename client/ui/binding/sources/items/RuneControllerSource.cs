namespace Korvo.UI;

using Korvo.Game.Controllers;

/// <summary>The data root "RuneController": the runes for the selected weapon.</summary>
public sealed class RuneControllerSource(RuneController runeController) : DataSource<RuneController>(runeController);
