namespace Korvo.UI;

using Korvo.Game.SmallQuests;

/// <summary>The data root "SmallQuestsController": the single battle that a citizen offers.</summary>
public sealed class SmallQuestsControllerSource(SmallQuestsController smallQuestsController)
    : DataSource<SmallQuestsController>(smallQuestsController);
