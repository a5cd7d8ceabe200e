namespace Korvo.Tutorial;

using Korvo.Game.DTO;

/// <summary>The dialogue in which the smith explains the colours of gear.</summary>
public sealed class RarityDialogTutorial : BaseCityDialogTutorial
{
    protected override DialogDTO _dialogDto =>
        Dialog(
            ("char_roland", "dialog_city_1_13_1"),
            ("char_blacksmith_city", "dialog_city_1_13_2"),
            ("char_blacksmith_city", "dialog_city_1_13_3")
        );
}
