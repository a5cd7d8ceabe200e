namespace Korvo.ContentBuilder.Tables;

/// <summary>How the attacks that a battle's server names are shown.</summary>
static class Abilities
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["ability-looks"])
            game.Show("AbilitiesConfig", "Abilities", new
            {
                row.Id, Animations = row.Words("move"), AnimationDelay = new[] { row.Decimal("delay") },
                CastFX = row.Words("cast"), ProjectileFX = row.Text("projectile"), DamageFXs = row.Words("hit"),
                PrestartTrigger = "Idle", // else one who has just arrived walks on the spot until he raises his arm
                DontShowFxIfNoDamage = true, // the effect of a hit then comes with its number
                IsShowBlood = !row.Yes("bloodless"), IsPassiveAbility = row.Yes("passive"),
            });
    }
}
