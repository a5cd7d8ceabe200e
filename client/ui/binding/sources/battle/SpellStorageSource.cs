namespace Korvo.UI;

using Korvo.Game.Spells;

/// <summary>"SpellStorage": the player's spells.</summary>
public sealed class SpellStorageSource(SpellStorage spellStorage) : DataSource<SpellStorage>(spellStorage);
