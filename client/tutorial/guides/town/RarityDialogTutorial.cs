namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>The smith explains what the colours of gear mean.</summary>
public sealed class RarityDialogTutorial : BaseCityDialogTutorial
{
    protected override DialogDTO _dialogDto =>
        Dialog(
            ("char_roland", "dialog_city_1_13_1"),
            ("char_blacksmith_city", "dialog_city_1_13_2"),
            ("char_blacksmith_city", "dialog_city_1_13_3")
        );
}
