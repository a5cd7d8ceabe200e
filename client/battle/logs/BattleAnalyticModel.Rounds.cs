namespace Korvo.Battle.Model;

using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

// Records what happens in each round.
public sealed partial class BattleAnalyticModel
{
    const string None = "none";

    /// <summary>The data of each round, by its number, counted from 1.</summary>
    readonly OrderedDictionary<int, RoundData> _roundsData = [];

    RoundData CurrentRound => _roundsData.GetValueOrDefault(battleModel?.CurrentStep.Value ?? 0);

    void OnStatusChanged(BattleStatus status)
    {
        Events.SendChangeBattleStatus(BattleId, $"{status}");
        if (status != BattleStatus.Update)
            return;

        int round = battleModel.CurrentStep.Value;
        _roundsData[round] = new([
            .. battleModel
                .AllEntities.Where(entity => entity.TeamId == invite.TeamId)
                .Select(entity => entity.VisualId),
        ]);
        Events.SendNewRound(BattleId, round);
    }

    /// <summary>Records the deaths on the player's side, including those of allies.</summary>
    void OnUnitDied(BattleUnitDiedSignal signal)
    {
        if (signal.BattleUnit.Team != TeamAttitude.Enemy)
            CurrentRound?.EntitiesDieInBattle.Add(signal.BattleUnit.BattleEntity.VisualId);
    }

    void OnSpellCasted(SpellCastedSignal signal)
    {
        if (CurrentRound?.SpellsCastedInBattle is { } casts)
            casts[signal.SpellId] = casts.GetValueOrDefault(signal.SpellId) + 1;
    }

    /// <summary>
    /// Creates the analytics fields for some rounds. Each value in a field ends with ";". A hero is listed only once,
    /// even if he fought in several rounds.
    /// </summary>
    OrderedDictionary<string, string> GetDataForLogs(params IEnumerable<RoundData> rounds)
    {
        var fields = new OrderedDictionary<string, string>();
        var addedHeroes = new HashSet<PlayerUnit>();
        foreach (var round in rounds)
        {
            foreach (var hero in round.EntitiesWasInBattle.Select(unitStorage.GetBattleUnitByTemplateId))
                if (hero != null && addedHeroes.Add(hero))
                    AddHero(hero);
            foreach (string id in round.EntitiesDieInBattle.DefaultIfEmpty(None))
                AddValueToFild("hero_death", id);
            foreach (string spell in round.SpellsCastedInBattle.Keys.DefaultIfEmpty(None))
                AddValueToFild("spell_name_level", spell);
            foreach (string count in round.SpellsCastedInBattle.Values.Select(casts => $"{casts}").DefaultIfEmpty(None))
                AddValueToFild("spell_qty", count);
        }
        return fields;

        void AddValueToFild(string field, object value) => fields[field] = $"{fields.GetValueOrDefault(field)}{value};";

        void AddHero(PlayerUnit hero)
        {
            var worn = hero.ArtifactSlots.Values.Select(slot => slot.Artifact).OfType<ItemArtifact>().ToList();
            AddValueToFild("hero_id", hero.TemplateId);
            AddValueToFild("hero_power", hero.Power);
            AddValueToFild("hero_level", hero.Level);
            AddValueToFild("hero_rarity", hero.Rarity);
            AddValueToFild("hero_role", hero.ClassRole?.Id);
            AddValueToFild("hero_rune", worn.FindLast(item => item.IsHaveRune)?.RuneId ?? None);
            // Each enchantment ends with ";", and so does the whole value.
            AddValueToFild(
                "hero_enchant",
                string.Concat(
                    worn.Where(item => item.IsHaveEnchant).Select(item => item.EnchantId + ";").DefaultIfEmpty(None)
                )
            );
        }
    }

    /// <summary>
    /// The data of one round for analytics. Units are recorded by their visual ids, because the snapshots do not contain
    /// their template ids. Those of heroes are the same.
    /// </summary>
    sealed record RoundData(List<string> EntitiesWasInBattle)
    {
        public readonly List<string> EntitiesDieInBattle = [];
        public readonly OrderedDictionary<string, int> SpellsCastedInBattle = [];
    }
}
