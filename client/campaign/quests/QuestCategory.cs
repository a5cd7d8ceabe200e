namespace Korvo.Game.Quests;

using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab of the quest book.</summary>
public abstract class QuestCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    public virtual bool IsLocked { get; }
}
