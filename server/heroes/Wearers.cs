namespace Korvo.LocalServer;

using Korvo.Remote.RemoteData;

/// <summary>
/// The way to a player's heroes, and to what heroes and workers wear. Their records are kept up to date, so that others
/// only read them.
/// </summary>
public static class Wearers
{
    /// <summary>A hero who has joined, by his id or his template's; any other is refused.</summary>
    public static PlayerUnitDto Hero(this Turn turn, string id) =>
        turn.Account.Heroes.Find(hero => hero.IsAvailable && (hero.Id == id || hero.TemplateId == id))
        ?? throw new Refusal(ServerError.ERROR_UNIT_NOT_FIND);

    /// <summary>The records of these items, as far as the player has them.</summary>
    public static List<InventoryItemDto> Records(this Turn turn, IEnumerable<string> uids) =>
        [.. (uids ?? []).Select(uid => turn.Account.Inventory.Find(item => item.Id == uid)).OfType<InventoryItemDto>()];

    /// <summary>Has a hero put on an item, under the rule for the player's own request.</summary>
    public static RemoteModel PutOn(this Turn turn, string hero, string uid) =>
        turn.ExecuteRequest(RemoteEventName.equip_artifact, Piece(hero, uid));

    /// <inheritdoc cref="PutOn"/>
    public static void TakeOff(this Turn turn, string hero, string uid) =>
        turn.ExecuteRequest(RemoteEventName.takeoff_artifact, Piece(hero, uid));

    static ModeHeroArtifactData Piece(string hero, string uid) =>
        new()
        {
            UnitId = hero,
            UnitType = "unit",
            ArtifactId = uid,
        };

    /// <summary>Follows a change of level, stars, rarity or gear.</summary>
    public static void Recompute(this Turn turn, PlayerUnitDto hero)
    {
        HeroRules.Apply(hero, turn.Records(hero.EquippedArtifacts), turn.Content.Rules, turn.Config);
        turn.Refresh(RemoteEventName.player);
        turn.Announce(new SeenOtherwise());
    }

    public static void Recompute(this Turn turn, AccountWorkerModel worker)
    {
        worker.CalculateParameters = turn.WorkerParameters(worker, worker.Equip);
        turn.RecountEfficiency();
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Follows a change of an item, such as a new rune, if a hero wears it.</summary>
    public static void RecomputeWearer(this Turn turn, InventoryItemDto item)
    {
        if (turn.Account.Heroes.Find(hero => hero.EquippedArtifacts.Contains(item.Id)) is { } wearer)
            turn.Recompute(wearer);
    }

    /// <summary>What a hero would be like after a change; he himself stays as he is.</summary>
    internal static PlayerUnitDto Imagine(this Turn turn, PlayerUnitDto hero, Action<PlayerUnitDto> change)
    {
        var copy = Json.Copy(hero);
        change(copy);
        HeroRules.Apply(copy, turn.Records(copy.EquippedArtifacts), turn.Content.Rules, turn.Config);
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
                Id = WorkEfficiency.TradeCharacteristic(skill.WorkerParamType),
                Value = WorkEfficiency.SkillLevel(turn.Config, worker, skill.Level)?.Mastery ?? 0,
            })
        );
        HeroRules.Add(parameters, turn.Records(worn).SelectMany(item => turn.Gear(item).Parameters));
        return parameters;
    }

    /// <summary>The template of a piece of gear; anything else is refused.</summary>
    internal static ItemArtifactDTO Gear(this Turn turn, InventoryItemDto item) =>
        item.Types == ItemType.ITEM && turn.Config.TryGetArtifactConfig(item.TemplateId, out var gear)
            ? gear
            : throw new Refusal("error_wrong_slot");
}

/// <summary>Others no longer see the player as he is: he has become stronger or weaker, or shows himself otherwise.</summary>
public record SeenOtherwise : DomainEvent;
