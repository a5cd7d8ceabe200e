/*
 * Joins two lists of citizens, one passed to UpdateCitizens and one rebuilt here on every player
 * update, into the single list that readers use. Both go through the same private method, which
 * replaces one list, joins the two again and only then raises the event.
 */
namespace Citizens;

using Korvo.Core.DataProvider;
using Korvo.Game.Player;
using Korvo.Social;

/// <summary>The citizens in the streets: those from the server, followed by those that the client adds.</summary>
[DataRoot("CitizensStorage")]
public sealed class CitizensStorage : IDisposable
{
    readonly CitizenUnit.Factory _citizenFactory;
    readonly Player _player;
    readonly InvestmentsController _investmentsController;
    List<CitizenUnit> _serverCitizens = [];
    List<CitizenUnit> _clientCitizens = [];

    public event Action OnCitizensUpdate;

    public CitizensStorage(
        CitizenUnit.Factory citizenFactory,
        Player player,
        InvestmentsController investmentsController
    )
    {
        _citizenFactory = citizenFactory;
        _player = player;
        _investmentsController = investmentsController;
        player.OnPlayerDataUpdated += OnPlayerDataUpdated;
    }

    public List<CitizenUnit> Citizens { get; private set; } = [];

    public void Dispose() => _player.OnPlayerDataUpdated -= OnPlayerDataUpdated;

    public void UpdateCitizens(List<CitizetDto> newData) => Update(ref _serverCitizens, newData);

    public void UpdateClientCitizens(List<CitizetDto> newData) => Update(ref _clientCitizens, newData);

    /// <summary>
    /// Decides afresh on each player update, so the mayor also disappears if the requirements no
    /// longer hold.
    /// </summary>
    public void OnPlayerDataUpdated() => HandleClientCitizens();

    /// <summary>Adds the mayor, who offers investments, as soon as these are unlocked.</summary>
    void HandleClientCitizens() =>
        UpdateClientCitizens(
            _investmentsController.IsRequirementsComplete()
                ? [new() { Id = InvestmentsBubbleData.Citizen, VisualId = "citizen_mayor" }]
                : []
        );

    /// <summary>
    /// The ref replaces the caller's field before both fields are joined. Null data gives an empty
    /// list, and entries that are null or have no id are dropped.
    /// </summary>
    void Update(ref List<CitizenUnit> citizens, List<CitizetDto> newData)
    {
        citizens =
            newData?.FindAll(citizen => citizen?.Id != null).ConvertAll(citizen => _citizenFactory.Create(citizen))
            ?? [];
        // A new list each time, so a loop over the previous one is not disturbed.
        Citizens = [.. _serverCitizens, .. _clientCitizens];
        OnCitizensUpdate?.Invoke();
    }
}
