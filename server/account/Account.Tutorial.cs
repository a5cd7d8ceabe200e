namespace Korvo.LocalServer;

public sealed partial class Account
{
    public TutorialState Tutorial => Get<TutorialState>(name: "Schooling");

    /// <summary>The heroes that the client gets. During the tutorial, those with a substitute are left out.</summary>
    public List<PlayerUnitDto> VisibleHeroes =>
        Info.ReplacedTutorialUnits
            ? Heroes
            : Heroes.FindAll(hero =>
                !Server.Content.Tables.Tutorial.Heroes.Exists(substitute => substitute.StandsFor == hero.TemplateId)
            );
}

public sealed class TutorialState
{
    /// <summary>Whether the player started with the tutorial. Only then does he get its lessons.</summary>
    public bool HasBegun;
}
