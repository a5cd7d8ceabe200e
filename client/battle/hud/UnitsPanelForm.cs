namespace Korvo.Battle.UI;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// Updates the health bars on the cards of heroes. The code that creates the cards must fill <see cref="Indicators"/>.
/// </summary>
[Unused]
public sealed class UnitsPanelForm : Component
{
    /// <summary>The indicators of the heroes, by the ids of their cards.</summary>
    public Dictionary<string, GhostIndicator> Indicators { get; } = [];

    public void Init(BattleMessenger battleMessenger, RemoteBattleModel battleModel) =>
        battleMessenger
            .Subscribe<DeckUpdated>(_ =>
            {
                foreach (var card in battleModel.DeckModel.Units)
                    Indicators.GetValueOrDefault(card.Id)?.UpdateHP(card.UnitHP.Value);
            })
            .AddTo(Object);
}
