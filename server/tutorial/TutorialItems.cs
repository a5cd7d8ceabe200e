namespace Korvo.LocalServer;

using Korvo.Game.DTO.Quests;

/// <summary>The gear that lessons need. The player must keep it until they are completed.</summary>
static class TutorialItems
{
    public const string ReservedItemError = "error_kept_for_lesson";

    /// <summary>
    /// Whether the player must keep this item, because an open lesson could not be completed without it. If he has more
    /// of this gear than the lessons need, he must keep the best ones. Of equal items, he can choose.
    /// </summary>
    /// <param name="itemsToGive">
    /// The ids of all items that the player wants to give away; null for only this one.
    /// </param>
    public static bool IsReservedForLesson(this Turn turn, InventoryItemDto item, HashSet<string>? itemsToGive = null)
    {
        string? baseId = FindGearBaseId(turn, item);
        if (baseId == null)
            return false;

        itemsToGive ??= [item.Id];
        // Each lesson needs an item of its own. One that brings gear for a later lesson ends before that one begins.
        int neededCount = Tutorial.GetOpenLessons(turn).Count(quest => Needs(quest, baseId));
        var sameGear = turn.Account.Inventory.Where(other =>
            other.Status == ItemStatus.NORMAL && FindGearBaseId(turn, other) == baseId
        );
        var worstFirst = sameGear
            .OrderByCheapest(other => other.CustomizationKinds, other => turn.GetGearTemplate(other).Rarity)
            .ThenByDescending(other => itemsToGive.Contains(other.Id)); // so that he keeps the other equal items
        return worstFirst.TakeLast(neededCount).Contains(item);
    }

    /// <summary>Whether a lesson needs this item for another hero.</summary>
    public static bool IsReservedForOtherHero(this Turn turn, InventoryItemDto item, string heroTemplateId)
    {
        string? baseId = FindGearBaseId(turn, item);
        // The lesson in which a hero wears it may not be open yet, because an earlier one can already bring the gear.
        var wearers = turn
            .Content.Tables.Quests.Story.Where(quest => quest.Lesson != null && IsWornIn(quest, baseId))
            .Select(quest => ((EquipQuest)quest.Target).HeroTemplateId)
            .ToList();
        return wearers.Count > 0 && !wearers.Contains(heroTemplateId) && turn.IsReservedForLesson(item);
    }

    static bool Needs(StoryQuestTemplate quest, string baseId) =>
        IsWornIn(quest, baseId) || quest.Lesson.Brings.Exists(gift => gift.Id == baseId);

    static bool IsWornIn(StoryQuestTemplate quest, string? baseId) =>
        quest.Target is EquipQuest target && target.TemplateId == baseId; // For gear, quests use the base id.

    /// <summary>Null if the item is not gear.</summary>
    static string? FindGearBaseId(Turn turn, InventoryItemDto item) =>
        item.Types == ItemType.ITEM ? turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId)?.BID : null;

    /// <summary>
    /// Replaces gear that an open lesson had given to the player, if he no longer has it: in an old saved game, he
    /// may have sold it. The lesson starts again with the game, and needs the gear.
    /// </summary>
    [EventHandler]
    static void RestoreLessonItems(Turn turn, PlayerSignedIn signedIn)
    {
        foreach (var quest in Tutorial.GetOpenLessons(turn))
        {
            var missingGear = quest.Lesson.Brings.FindAll(gift =>
                gift.Type == ItemType.BASE_ITEM
                && !turn.Account.Inventory.Exists(item => FindGearBaseId(turn, item) == gift.Id)
            );
            turn.GrantBeyondLimits(missingGear);
        }
    }
}
