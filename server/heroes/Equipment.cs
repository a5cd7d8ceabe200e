namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Equips heroes, and finds heroes and their items. The stats of heroes and workers are stored: each rule that changes
/// something about them must call one of the methods that update them.
/// </summary>
public static class Equipment
{
    /// <summary>
    /// Returns an available hero by his own id or his template's. The player has only one hero of each template. Throws
    /// a refusal if there is none.
    /// </summary>
    public static PlayerUnitDto GetHero(this Turn turn, string id) =>
        turn.Account.Heroes.Find(hero => hero.IsAvailable && (hero.Id == id || hero.TemplateId == id))
        ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);

    /// <summary>Returns the items with these ids, without those that the player no longer has.</summary>
    public static List<InventoryItemDto> FindItems(this Turn turn, IEnumerable<string>? uids) =>
        [.. (uids ?? []).Select(uid => turn.Account.Inventory.Find(item => item.Id == uid)).OfType<InventoryItemDto>()];

    /// <summary>Equips a hero with an item, by the same rules as a request of the player.</summary>
    public static RemoteModel EquipItem(this Turn turn, string heroId, string uid) =>
        turn.ExecuteRequest(RemoteEventName.equip_artifact, CreateEquipRequest(heroId, uid));

    /// <summary>Takes an item off a hero, by the same rules as a request of the player.</summary>
    public static void UnequipItem(this Turn turn, string heroId, string uid) =>
        turn.ExecuteRequest(RemoteEventName.takeoff_artifact, CreateEquipRequest(heroId, uid));

    static ModeHeroArtifactData CreateEquipRequest(string heroId, string uid) =>
        new()
        {
            UnitId = heroId,
            UnitType = "unit",
            ArtifactId = uid,
        };

    /// <summary>Must be called after a change of the hero's level, stars, rarity or gear.</summary>
    public static void UpdateHeroStats(this Turn turn, PlayerUnitDto hero)
    {
        HeroRules.UpdateHero(hero, turn.FindItems(hero.EquippedArtifacts), turn.Content.Tables, turn.Config);
        turn.Refresh(RemoteEventName.player);
        turn.Publish(new PublicProfileChanged());
    }

    public static void UpdateWorkerStats(this Turn turn, AccountWorkerModel worker)
    {
        worker.CalculateParameters = turn.CalculateWorkerParameters(worker, worker.Equip);
        turn.RecalculateEfficiency();
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>
    /// Updates the hero who wears this item, if any. Needed after a change such as a new rune, which the gear of
    /// workers cannot have.
    /// </summary>
    public static void UpdateWearerStats(this Turn turn, InventoryItemDto item)
    {
        if (turn.Account.Heroes.Find(hero => hero.EquippedArtifacts.Contains(item.Id)) is { } wearer)
            turn.UpdateHeroStats(wearer);
    }

    /// <summary>Returns a copy of the hero as he would be after a change.</summary>
    internal static PlayerUnitDto PreviewHero(this Turn turn, PlayerUnitDto hero, Action<PlayerUnitDto> change)
    {
        var copy = Json.Copy(hero);
        change(copy);
        HeroRules.UpdateHero(copy, turn.FindItems(copy.EquippedArtifacts), turn.Content.Tables, turn.Config);
        return copy;
    }

    internal static List<CharacteristicModel> CalculateWorkerParameters(
        this Turn turn,
        AccountWorkerModel worker,
        List<string> itemUids
    )
    {
        var parameters = Json.Copy(turn.Config.GetWorkerConfig(worker.TemplateId)?.Parameters ?? []);

        // Each skill improves the parameter for its profession.
        var skillBonuses = worker.Parameters.Select(skill => new CharacteristicModel
        {
            Id = EfficiencyRules.GetProfessionCharacteristicId(skill.WorkerParamType),
            Value = EfficiencyRules.FindSkillLevel(turn.Config, worker, skill.Level)?.Mastery ?? 0,
        });
        HeroRules.AddBonuses(parameters, skillBonuses);

        var itemBonuses = turn.FindItems(itemUids).SelectMany(item => turn.GetGearTemplate(item).Parameters);
        HeroRules.AddBonuses(parameters, itemBonuses);
        return parameters;
    }

    /// <summary>Returns the template of a piece of gear. Throws a refusal for any other item.</summary>
    internal static ItemArtifactDTO GetGearTemplate(this Turn turn, InventoryItemDto item) =>
        item.Types == ItemType.ITEM && turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear)
            ? gear
            : throw new Refusal("error_wrong_slot");
}

/// <summary>
/// Something has changed that other players see, such as the player's strength. If it is his name, portrait or emblem,
/// the event is an <see cref="AppearanceChanged"/>, which handlers of this event also receive.
/// </summary>
public record PublicProfileChanged : DomainEvent;
