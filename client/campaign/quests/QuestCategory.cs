namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab of the quests.</summary>
public abstract class QuestCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig);

/// <summary>The tab of the quests that tell the story.</summary>
public sealed class MainQuestCategory(string id, DynamicConfig dynamicConfig) : QuestCategory(id, dynamicConfig)
{
    public sealed class BaseQuestFactory : Factory<string, MainQuestCategory>;
}

/// <summary>The tab of the quests that are new each day.</summary>
public sealed class DailyQuestCategory(string id, DynamicConfig dynamicConfig) : QuestCategory(id, dynamicConfig)
{
    public sealed class DailyQuestFactory : Factory<string, DailyQuestCategory>;
}
