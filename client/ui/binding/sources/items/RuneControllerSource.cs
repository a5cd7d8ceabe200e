namespace Korvo.UI;

using Korvo.Game.Controllers;

/// <summary>"RuneController": the rune that is about to go into a weapon.</summary>
public sealed class RuneControllerSource(RuneController runeController) : DataSource<RuneController>(runeController);
