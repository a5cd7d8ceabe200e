namespace Korvo.UI;

using Korvo.UI.Windows;

/// <summary>"SpellsScreenModel": what the spells screen shows.</summary>
public sealed class SpellsScreenSource(SpellsScreenModel model) : DataSource<SpellsScreenModel>(model);
