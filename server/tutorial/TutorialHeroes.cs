namespace Korvo.LocalServer;

using static Korvo.Game.DTO.ArtifactSlot;

/// <summary>The heroes whom a new player leads in the guided part of the tutorial, instead of his own.</summary>
static class TutorialHeroes
{
    /// <summary>
    /// Removes the real heroes for the time of the tutorial. They keep what they hold in their hands, because citizens
    /// would want to buy a weapon that is in the storage.
    /// </summary>
    public static void RemoveRealHeroes(this Turn turn)
    {
        foreach (var substitute in GetTutorialHeroes(turn))
        {
            var hero = turn.GetHero(substitute.StandsFor);
            foreach (var item in turn.FindItems(hero.EquippedArtifacts).FindAll(item => !IsHandItem(turn, item)))
                turn.UnequipItem(hero.Id, item.Id);
            hero.IsAvailable = false;
        }
    }

    /// <summary>
    /// Adds the tutorial heroes of this stage. They wear the gear of the heroes that they replace, but not their
    /// weapons (see <see cref="RemoveRealHeroes"/>). Some have a weapon of their own.
    /// </summary>
    public static void AddTutorialHeroes(this Turn turn)
    {
        var stage = turn.Account.Info.tutorialStep;
        foreach (var substitute in GetTutorialHeroes(turn).Where(substitute => substitute.Joins == stage))
        {
            var hero = new PlayerUnitDto
            {
                Id = substitute.Template.Id,
                TemplateId = substitute.Template.Id,
                Level = 1,
                Rarity = Rarity.Common,
                IsAvailable = true,
            };
            turn.Account.Heroes.Insert(0, hero);
            turn.UpdateHeroStats(hero);

            foreach (var item in GetStartingGear(turn, substitute.StandsFor).Where(item => !IsHandItem(turn, item)))
                turn.EquipItem(hero.Id, item.Id);
            if (substitute.Weapon != null)
            {
                var weapon = turn.Grant(ItemType.BASE_ITEM.Of(substitute.Weapon)).Single();
                turn.EquipItem(hero.Id, weapon.Id);
            }
        }
    }

    /// <summary>
    /// Replaces the tutorial heroes by the real ones. The real heroes get the experience of the tutorial heroes, their
    /// own starting gear, and the weapons that the player has given to the tutorial heroes.
    /// </summary>
    public static void RestoreRealHeroes(this Turn turn)
    {
        foreach (var substitute in GetTutorialHeroes(turn))
        {
            // GetHero does not find him, because he is not available yet.
            var realHero = turn.Account.Heroes.First(hero => hero.TemplateId == substitute.StandsFor);
            realHero.IsAvailable = true;
            UnequipAll(turn, realHero);

            // Null if the player has skipped the tutorial before this hero joined.
            var tutorialHero = turn.Account.Heroes.Find(hero => hero.TemplateId == substitute.Template.Id);
            InventoryItemDto? givenWeapon = null;
            if (tutorialHero != null)
            {
                realHero.Level = tutorialHero.Level;
                realHero.Exp = tutorialHero.Exp;
                realHero.Star = tutorialHero.Star;
                realHero.Rarity = tutorialHero.Rarity;
                givenWeapon = turn.FindItems(tutorialHero.EquippedArtifacts)
                    .Find(item =>
                        turn.GetGearTemplate(item) is { Slot: MAIN_HAND } gear && gear.BID != substitute.Weapon
                    );
                UnequipAll(turn, tutorialHero);
                turn.Account.Heroes.Remove(tutorialHero);
            }

            // The starting gear is in the storage now. The weapon that the player gave to the tutorial hero, if any,
            // replaces the one in it.
            foreach (var item in GetStartingGear(turn, substitute.StandsFor))
                turn.EquipItem(realHero.Id, item.Id);
            if (givenWeapon != null)
                turn.EquipItem(realHero.Id, givenWeapon.Id);
        }
    }

    static List<TutorialHero> GetTutorialHeroes(Turn turn) => turn.Content.Tables.Tutorial.Heroes;

    /// <summary>The starting gear of a hero, if it is in the storage, or else other items of the same kind.</summary>
    static List<InventoryItemDto> GetStartingGear(Turn turn, string heroId)
    {
        // The items with which a player starts always have the same uids.
        var newPlayer = turn.Content.CreateNewPlayer().Player;
        var startingUids = newPlayer.Deck.First(hero => hero.TemplateId == heroId).EquippedArtifacts;
        var freeItems = turn.Account.Inventory.FindAll(item =>
            item.Types == ItemType.ITEM && item.Status == ItemStatus.NORMAL
        );

        var gear = new List<InventoryItemDto>();
        foreach (string uid in startingUids)
        {
            string baseId = turn.GetGearTemplate(newPlayer.Inventory.First(item => item.Id == uid)).BID;
            var item =
                freeItems.Find(item => item.Id == uid)
                ?? freeItems.Find(item => turn.GetGearTemplate(item).BID == baseId);
            if (item == null)
                continue;

            freeItems.Remove(item);
            gear.Add(item);
        }
        return gear;
    }

    static bool IsHandItem(Turn turn, InventoryItemDto item) =>
        turn.GetGearTemplate(item).Slot is MAIN_HAND or OFF_HAND;

    static void UnequipAll(Turn turn, PlayerUnitDto hero)
    {
        foreach (string item in hero.EquippedArtifacts.ToArray())
            turn.UnequipItem(hero.Id, item);
    }
}
