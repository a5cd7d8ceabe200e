namespace Korvo.UI;

using Korvo.Game.Spells;

/// <summary>The data root "SpellStorage": the player's spells.</summary>
public sealed class SpellStorageSource(SpellStorage spellStorage) : DataSource<SpellStorage>(spellStorage);
