namespace Korvo.UI;

using Korvo.UI.Windows;

/// <summary>The data root "SpellsScreenModel": the data of the spells screen.</summary>
public sealed class SpellsScreenSource(SpellsScreenModel model) : DataSource<SpellsScreenModel>(model);
