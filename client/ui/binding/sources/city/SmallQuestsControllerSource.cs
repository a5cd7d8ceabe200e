namespace Korvo.UI;

using Korvo.Game.SmallQuests;

/// <summary>"SmallQuestsController": the battle that a citizen offers.</summary>
public sealed class SmallQuestsControllerSource(SmallQuestsController smallQuestsController)
    : DataSource<SmallQuestsController>(smallQuestsController);
