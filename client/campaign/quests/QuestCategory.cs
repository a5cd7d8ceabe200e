namespace Korvo.Game.Quests;

using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab on the quest screen.</summary>
public abstract class QuestCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    public virtual bool IsLocked { get; }
}
