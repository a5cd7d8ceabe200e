namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// Equips heroes, and finds heroes and their items. It updates the stats of heroes and workers after each change, so
/// that other code only needs to read them.
/// </summary>
public static class Wearers
{
    /// <summary>Returns an available hero by his own id or his template's. Throws a refusal if there is none.</summary>
    public static PlayerUnitDto Hero(this Turn turn, string id) =>
        turn.Account.Heroes.Find(hero => hero.IsAvailable && (hero.Id == id || hero.TemplateId == id))
        ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);

    /// <summary>Returns the items with these ids, without those that the player no longer has.</summary>
    public static List<InventoryItemDto> Records(this Turn turn, IEnumerable<string> uids) =>
        [.. (uids ?? []).Select(uid => turn.Account.Inventory.Find(item => item.Id == uid)).OfType<InventoryItemDto>()];

    /// <summary>Equips a hero with an item, by the same rules as a request of the player.</summary>
    public static RemoteModel PutOn(this Turn turn, string hero, string uid) =>
        turn.ExecuteRequest(RemoteEventName.equip_artifact, Piece(hero, uid));

    /// <summary>Takes an item off a hero, by the same rules as a request of the player.</summary>
    public static void TakeOff(this Turn turn, string hero, string uid) =>
        turn.ExecuteRequest(RemoteEventName.takeoff_artifact, Piece(hero, uid));

    static ModeHeroArtifactData Piece(string hero, string uid) =>
        new()
        {
            UnitId = hero,
            UnitType = "unit",
            ArtifactId = uid,
        };

    /// <summary>Must be called after a change of the hero's level, stars, rarity or gear.</summary>
    public static void Recompute(this Turn turn, PlayerUnitDto hero)
    {
        HeroRules.UpdateHero(hero, turn.Records(hero.EquippedArtifacts), turn.Content.Rules, turn.Config);
        turn.Refresh(RemoteEventName.player);
        turn.Announce(new SeenOtherwise());
    }

    public static void Recompute(this Turn turn, AccountWorkerModel worker)
    {
        worker.CalculateParameters = turn.WorkerParameters(worker, worker.Equip);
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Updates the hero who wears this item, if any. Needed after a change such as a new rune.</summary>
    public static void RecomputeWearer(this Turn turn, InventoryItemDto item)
    {
        if (turn.Account.Heroes.Find(hero => hero.EquippedArtifacts.Contains(item.Id)) is { } wearer)
            turn.Recompute(wearer);
    }

    /// <summary>Returns a copy of the hero as he would be after a change.</summary>
    internal static PlayerUnitDto Imagine(this Turn turn, PlayerUnitDto hero, Action<PlayerUnitDto> change)
    {
        var copy = Json.Copy(hero);
        change(copy);
        HeroRules.UpdateHero(copy, turn.Records(copy.EquippedArtifacts), turn.Content.Rules, turn.Config);
        return copy;
    }

    internal static List<CharacteristicModel> WorkerParameters(
        this Turn turn,
        AccountWorkerModel worker,
        List<string> worn
    )
    {
        var parameters = Json.Copy(turn.Config.GetWorkerConfig(worker.TemplateId)?.Parameters ?? []);
        HeroRules.Add(
            parameters,
            worker.Parameters.Select(skill => new CharacteristicModel
            {
                Id = WorkEfficiency.GetTradeCharacteristicId(skill.WorkerParamType),
                Value = WorkEfficiency.FindSkillLevel(turn.Config, worker, skill.Level)?.Mastery ?? 0,
            })
        );
        HeroRules.Add(parameters, turn.Records(worn).SelectMany(item => turn.Gear(item).Parameters));
        return parameters;
    }

    /// <summary>Returns the template of an item of gear. Throws a refusal for any other item.</summary>
    internal static ItemArtifactDTO Gear(this Turn turn, InventoryItemDto item) =>
        item.Types == ItemType.ITEM && turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear)
            ? gear
            : throw new Refusal("error_wrong_slot");
}

/// <summary>Something has changed that other players see, such as the player's strength or portrait.</summary>
public record SeenOtherwise : DomainEvent;
