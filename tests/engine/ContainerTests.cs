/*
 * Tests the dependency injection container: how bindings are matched to constructor parameters and
 * inject methods, how long instances live, and in which order services are created, initialized,
 * ticked and disposed. The nested services write their name and each call to one shared list,
 * which is itself bound in the container, so most tests compare that log. Child containers,
 * factories and installers build on the same bindings. Errors take two ways: a direct request
 * throws to its caller, while a failure during start, tick or disposal is recorded as a fault and
 * the other services go on.
 */
namespace Korvo.Tests.Engine;

using System.Runtime.CompilerServices;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public class ContainerTests
{
    readonly RecordedFaults _faults = [];
    readonly List<string> _log = [];
    readonly Container _project = new();

    /// <summary>
    /// Each service that asks for a list of strings gets this very list, so the order of calls can
    /// be compared across services and containers.
    /// </summary>
    public ContainerTests() => _project.BindInstance(_log);

    class Service
    {
        protected readonly List<string> Log;

        protected Service(List<string> log)
        {
            Log = log;
            Note("new");
        }

        /// <summary>
        /// The runtime type is used, so a derived service logs its own name even from the base
        /// constructor.
        /// </summary>
        protected void Note(string what) => Log.Add($"{what} {GetType().Name}");
    }

    /// <summary>
    /// Implementing the interfaces is not enough to be called. The container calls a service
    /// through them if its binding includes them, so the same class can be bound with or without a
    /// life cycle.
    /// </summary>
    class LoggedService(List<string> log) : Service(log), IInitializable, ITickable, ILateTickable, IDisposable
    {
        public void Initialize() => Note("init");

        public void Tick() => Note("tick");

        public void LateTick() => Note("late");

        public void Dispose() => Note("end");
    }

    sealed class Baker(List<string> log, Oven oven) : LoggedService(log)
    {
        public Oven Oven => oven;
    }

    sealed class Oven(List<string> log) : LoggedService(log);

    sealed class PlainService(List<string> log) : LoggedService(log);

    sealed class OnDemand(List<string> log) : Service(log);

    string[] TakeLog()
    {
        // The copy is made before clearing, so each assertion sees just what has happened since
        // the last one.
        string[] taken = [.. _log];
        _log.Clear();
        return taken;
    }

    [Fact]
    public void Services_are_created_and_called_in_binding_order()
    {
        _project.Bind<OnDemand>().Lazy(); // Nothing needs it, so it is never created.
        _project.Bind<Baker>().WithInterfaces();
        _project.Bind<PlainService>();
        // The binding is lazy, but the baker's constructor asks for the oven, which creates it
        // during the start anyway.
        _project.Bind<Oven>().WithInterfaces().Lazy();
        _project.Start();

        // The baker needs the oven, so the oven is created before him.
        Assert.Equal(["new Oven", "new Baker", "new PlainService", "init Baker", "init Oven"], TakeLog());
        _project.Tick();
        _project.LateTick();
        _project.Dispose();
        // Creation follows the dependencies, but ticks, late ticks and disposal follow the
        // bindings, so the baker comes first here. The plain service is bound without its
        // interfaces and is missing from these calls.
        Assert.Equal(["tick Baker", "tick Oven", "late Baker", "late Oven", "end Baker", "end Oven"], TakeLog());
    }

    [Fact]
    public void A_disposed_container_does_nothing_any_more()
    {
        _project.Bind<Oven>().WithInterfaces();
        _project.Start();
        _project.Dispose();
        TakeLog();

        // A second disposal must not log another "end", and a tick must not reach the disposed
        // oven.
        _project.Dispose();
        _project.Tick();

        Assert.Empty(TakeLog());
    }

    [Fact]
    public void Calling_Start_again_starts_bindings_that_were_added_later()
    {
        _project.Bind<Oven>().WithInterfaces();
        _project.Start();
        TakeLog();

        // The oven is already running. It serves as the baker's dependency but must be neither
        // created nor initialized again.
        _project.Bind<Baker>().WithInterfaces();
        _project.Start();
        Assert.Equal(["new Baker", "init Baker"], TakeLog());

        // Without a new binding, it does nothing.
        _project.Start();
        Assert.Empty(TakeLog());

        _project.Tick();
        Assert.Equal(["tick Oven", "tick Baker"], TakeLog());
    }

    [Fact]
    public void RunAfterCreation_runs_an_action_before_the_new_services_are_initialized()
    {
        _project.Start(); // More services can still be added.

        _project.Bind<Oven>().WithInterfaces();
        // The action falls between construction and initialization, so it can still prepare
        // services that exist but have not begun their work.
        _project.RunAfterCreation(() => _log.Add("action"));
        _project.Start();
        _project.Start(); // The action runs only once.

        Assert.Equal(["new Oven", "action", "init Oven"], TakeLog());
    }

    interface IMail;

    sealed class Letter : IMail;

    sealed class Parcel : IMail;

    sealed class Postcard : IMail;

    sealed class Mailbag(IMail[] mail)
    {
        public IMail[] Mail => mail;
    }

    [Fact]
    public void An_array_parameter_gets_all_services_of_its_type_without_an_id()
    {
        _project.Bind<Letter>().WithInterfaces(); // also for its own type
        _project.Bind<Parcel>().AsInterfaces();
        // The id keeps the postcard out of the array, as the array parameter asks for mail without
        // an id.
        _project.Bind<Postcard>("urgent").AsInterfaces();

        // The mailbag has no binding. The container can build such a type directly and still fill
        // its constructor from the bindings.
        var bag = _project.Create<Mailbag>();

        Assert.Equal([typeof(Letter), typeof(Parcel)], bag.Mail.Select(mail => mail.GetType()));
    }

    sealed class UrgentCourier([Id("urgent")] IMail mail)
    {
        public IMail Mail => mail;
    }

    [Fact]
    public void A_parameter_with_an_id_gets_the_service_with_that_id()
    {
        _project.Bind<Letter>().WithInterfaces();
        // Without its own instance, this binding would share the letter of the one above, and the
        // two assertions could not tell them apart.
        _project.Bind<Letter>("urgent").WithInterfaces().WithOwnInstance(); // a separate instance for this binding

        var courier = _project.Create<UrgentCourier>();

        Assert.Same(_project.Resolve<Letter>("urgent"), courier.Mail);
        Assert.NotSame(_project.Resolve<Letter>(), courier.Mail);
    }

    /// <summary>
    /// A lazy parameter breaks the circle: the office can be constructed before the postman exists,
    /// as long as its constructor does not read the value.
    /// </summary>
    sealed class PostOffice(Lazy<Postman> postman)
    {
        public Postman Postman => postman.Value;
    }

    sealed class Postman(PostOffice office)
    {
        public PostOffice Office => office;
    }

    [Fact]
    public void Two_services_can_need_each_other_if_one_is_injected_lazily()
    {
        // Creating the postman first creates the office, which merely stores the lazy value.
        // Reading it later must give the same postman, not start a second round.
        _project.Bind<Postman>();
        _project.Bind<PostOffice>();
        _project.Start();

        var office = _project.Resolve<PostOffice>();

        Assert.Same(office, office.Postman.Office);
        Assert.Empty(_faults);
    }

    sealed class Address(string town = "unknown")
    {
        public string Town => town;
    }

    [Fact]
    public void A_parameter_without_a_binding_gets_its_default_value()
    {
        // The type is created anew each time, so the string that is bound in between takes the
        // place of the default.
        Assert.Equal("unknown", _project.Create<Address>().Town);

        _project.BindInstance("Ashford");
        Assert.Equal("Ashford", _project.Create<Address>().Town);
    }

    [Fact]
    public void Resolving_a_type_without_a_binding_or_with_several_fails()
    {
        _project.Bind<Letter>().WithInterfaces();
        _project.Bind<Parcel>().AsInterfaces(); // not for its own type

        Assert.Throws<BindingException>(() => _project.Resolve<Parcel>());
        // Both the letter and the parcel are bound for this interface, and a single value cannot
        // stand for two.
        var error = Assert.Throws<BindingException>(() => _project.Resolve<IMail>());
        Assert.Contains("Ambiguous binding", error.Message);
        // These errors have been thrown to the caller, so they must not be reported a second time
        // as faults.
        Assert.Empty(_faults);
    }

    [Fact]
    public void A_type_has_one_instance_unless_a_binding_says_otherwise()
    {
        _project.Bind<Letter>();
        // An id names a further way to the type but does not by itself make a new instance.
        _project.Bind<Letter>("same");
        _project.Bind<Letter>("own").WithOwnInstance(); // a separate instance for this binding
        _project.Bind<Letter>("new").Transient();

        Assert.Same(_project.Resolve<Letter>(), _project.Resolve<Letter>("same"));
        Assert.NotSame(_project.Resolve<Letter>(), _project.Resolve<Letter>("own"));
        Assert.Same(_project.Resolve<Letter>("own"), _project.Resolve<Letter>("own"));
        Assert.NotSame(_project.Resolve<Letter>("new"), _project.Resolve<Letter>("new"));
    }

    sealed class Reader(IMail mail)
    {
        public IMail Mail => mail;
    }

    [Fact]
    public void A_conditional_binding_takes_precedence_over_a_general_one()
    {
        _project.Bind<Letter>().AsInterfaces();
        // The condition looks at the type that is being built. It holds for the reader but not for
        // a direct request, which therefore gets the letter.
        _project.Bind<Parcel>().AsInterfaces().WhenInjectedInto<Reader>();
        _project.Bind<PlainService>().WithInterfaces().When(_ => false);
        _project.Start();

        Assert.IsType<Parcel>(_project.Create<Reader>().Mail);
        Assert.IsType<Letter>(_project.Resolve<IMail>());
        Assert.Empty(_log); // A service whose condition is never met is not created.
    }

    [Fact]
    public void A_transient_service_is_not_created_until_it_is_requested()
    {
        // A shared instance would be created at the start. A transient one would belong to nobody
        // there.
        _project.Bind<PlainService>().Transient();
        _project.Start();
        Assert.Empty(_log);
    }

    [Fact]
    public void A_conditional_binding_also_takes_precedence_over_several_general_ones()
    {
        _project.Bind<Letter>().AsInterfaces();
        _project.Bind<Parcel>().AsInterfaces();
        // The matching condition is considered before the general bindings are counted, so their
        // ambiguity does not matter to the reader.
        _project.Bind<Postcard>().AsInterfaces().WhenInjectedInto<Reader>();

        Assert.IsType<Postcard>(_project.Create<Reader>().Mail);

        // For everybody else, it stays unclear whether the letter or the parcel is meant.
        var error = Assert.Throws<BindingException>(() => _project.Resolve<IMail>());
        Assert.Contains("Ambiguous binding", error.Message);
    }

    [Fact]
    public void A_child_container_overrides_services_and_is_ticked_after_but_disposed_before_its_parent()
    {
        _project.Bind<Oven>().WithInterfaces();
        _project.BindInstance("project");
        _project.Start();

        // The child looks up its own bindings first and then those of its parent. It replaces the
        // string but finds the oven above, and the parent does not see the child's bindings.
        var place = new Container(_project);
        place.BindInstance("place");
        place.Bind<Baker>().WithInterfaces();
        place.Start();

        Assert.Equal("project", _project.Resolve<string>());
        Assert.Equal("place", place.Resolve<string>());
        Assert.Same(_project.Resolve<Oven>(), place.Resolve<Baker>().Oven);

        // The oven belongs to the parent, and the baker to the child.
        TakeLog();
        // Both calls go to the parent, which passes them on: the child is ticked after it, so that
        // it can build on the parent's work, and disposed before it, while the oven is still
        // usable.
        _project.Tick();
        _project.Dispose();
        Assert.Equal(["tick Oven", "tick Baker", "end Baker", "end Oven"], TakeLog());
    }

    [Fact]
    public void The_game_ticks_and_disposes_the_project_container_and_its_children()
    {
        using (var game = new Game())
        {
            // The game is told about the project container alone. It reaches the child through its
            // parent.
            Game.GlobalContainer = _project;
            var place = new Container(_project);
            place.Bind<Oven>().WithInterfaces();
            place.Start();
            // A step of no length still ticks and late-ticks. Leaving the block disposes the game
            // and with it both containers.
            game.Step(TimeSpan.Zero);
        }
        Assert.Equal(["new Oven", "init Oven", "tick Oven", "late Oven", "end Oven"], _log);
    }

    /// <summary>
    /// The name is requested by its id and the other values by their types. The container and the
    /// log come through the inject method instead.
    /// </summary>
    sealed class Unit([Id("Uid")] string uid, int team, PlainService plain, IMail gift) : IDisposable, ITickable
    {
        public string Uid => uid;
        public int Team => team;
        public PlainService Plain => plain;
        public IMail Gift => gift;
        public Container Home;
        public List<string> Log;
        public bool DisposesItselfInTick;

        /// <summary>
        /// The container that is injected is the one in which the unit is created, so each unit can
        /// reach its own services and end its own life.
        /// </summary>
        [Inject]
        void Construct(Container home, List<string> log)
        {
            Home = home;
            Log = log;
        }

        public void Tick()
        {
            Log.Add("tick " + uid);
            // This disposes the container whose tick is still on the stack, and with it this unit.
            if (DisposesItselfInTick)
                Home.Dispose();
        }

        public void Dispose() => Log.Add("end " + uid);

        /// <summary>
        /// The last type is the product, and those before it are the arguments of Create in their
        /// order.
        /// </summary>
        public sealed class Factory : Factory<string, int, IMail, Unit>;
    }

    /// <summary>
    /// The installer gets the arguments of the factory by type, so team and name can stand in
    /// another order than in Create. The oven comes from the project container.
    /// </summary>
    sealed class UnitInstaller(int team, string uid, IMail gift, Oven oven) : IInstaller
    {
        public void Install(Container unit)
        {
            Assert.NotNull(oven);
            unit.BindInstance(uid, "Uid");
            unit.BindInstance(team);
            // A null gift is bound as well. The unit's parameter then gets null instead of failing
            // for lack of a binding.
            unit.BindInstance(gift);
            unit.Bind<PlainService>();
            unit.Bind<Unit>().WithInterfaces();
        }
    }

    [Fact]
    public void A_factory_with_an_installer_passes_its_arguments_to_the_unit()
    {
        var factory = CreateUnitFactory();
        var gift = new Letter();

        Unit a = factory.Create("a", 1, gift);
        Unit b = factory.Create("b", 2, null);

        Assert.Equal(("a", 1, gift), (a.Uid, a.Team, a.Gift));
        Assert.Equal(("b", 2, null), (b.Uid, b.Team, b.Gift));
    }

    [Fact]
    public void A_factory_with_an_installer_creates_each_unit_in_its_own_container()
    {
        var factory = CreateUnitFactory();

        Unit a = factory.Create("a", 1, null);
        Unit b = factory.Create("b", 2, null);

        // Asking the unit's container again gives the same service, which shows that the unit was
        // built from that container.
        Assert.Same(a.Home.Resolve<PlainService>(), a.Plain);
        Assert.Same(b.Home.Resolve<PlainService>(), b.Plain);
        Assert.NotSame(a.Plain, b.Plain);
    }

    [Fact]
    public void A_unit_can_dispose_its_own_container_while_all_units_are_ticked()
    {
        var factory = CreateUnitFactory();
        factory.Create("a", 1, null);
        // The flag is set on the middle unit, so the list of children changes while one of them
        // has been ticked and another has not.
        factory.Create("b", 2, null).DisposesItselfInTick = true;
        factory.Create("c", 3, null);
        TakeLog();

        _project.Tick();
        // Removing "b" must not make the loop skip "c". In the next tick "b" is gone.
        Assert.Equal(["tick a", "tick b", "end b", "tick c"], TakeLog());

        _project.Tick();
        Assert.Equal(["tick a", "tick c"], TakeLog());
    }

    Unit.Factory CreateUnitFactory()
    {
        _project.Bind<Oven>(); // The installer needs it.
        // With an installer, each call of Create makes a child container, lets the installer fill
        // it and resolves the unit there.
        _project.BindFactory<Unit.Factory, UnitInstaller>();
        _project.Start();
        return _project.Resolve<Unit.Factory>();
    }

    /// <summary>The factory passes the name, the count and the price. The container adds the rest.</summary>
    sealed class Item(List<string> log, string name, int count, Lazy<Item.Factory> partFactory, int price)
    {
        public (string Name, int Count, int Price) Arguments => (name, count, price);
        public List<string> Log => log;
        public Factory PartFactory => partFactory.Value;

        public sealed class Factory : Factory<string, int, int, Item>;
    }

    /// <summary>
    /// Null and zero equal the default values of their types, so they show whether an argument
    /// counts as passed even then.
    /// </summary>
    [Theory]
    [InlineData("sword", 3, 100)]
    [InlineData(null, 3, 100)]
    [InlineData(null, 0, 0)]
    public void A_factory_passes_all_arguments_even_null_and_zero(string name, int count, int price)
    {
        _project.Bind<Item.Factory>();

        // Count and price are both integers, so the type alone cannot place them. They are
        // assigned in the order of the parameters: 3 and then 100.
        var item = _project.Resolve<Item.Factory>().Create(name, count, price);

        Assert.Equal((name, count, price), item.Arguments);
        Assert.Same(_log, item.Log); // The container has added this service.
    }

    [Fact]
    public void A_product_can_use_the_factory_that_has_created_it()
    {
        _project.Bind<Item.Factory>();
        var sword = _project.Resolve<Item.Factory>().Create("sword", 3, 100);

        // The factory is injected lazily into its own product, and it can be used again once the
        // first creation is over.
        var hilt = sword.PartFactory.Create("hilt", 1, 20);

        Assert.Equal(("hilt", Count: 1, Price: 20), hilt.Arguments);
    }

    [Fact]
    public void A_factory_does_not_keep_its_products_alive()
    {
        _project.Bind<Item.Factory>();
        var factory = _project.Resolve<Item.Factory>();

        // Just a weak reference comes back, so the item survives the collection only if something
        // else still holds it.
        var forgotten = CreateForgottenItem();
        GC.Collect();
        Assert.False(forgotten.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)] // Otherwise, a local of this test could keep the item alive.
        WeakReference CreateForgottenItem() => new(factory.Create("shield", 1, 1));
    }

    [Fact]
    public void An_argument_that_fits_no_parameter_is_an_error()
    {
        // The letter's constructor takes nothing, so the 5 has no place. Dropping it silently
        // would hide a mistake of the caller.
        var error = Assert.Throws<BindingException>(() => _project.Create<Letter>(5));
        Assert.Contains("has no parameter for the argument", error.Message);
    }

    class Widget
    {
        /// <summary>
        /// This is set by a field initializer, so it exists before any inject method runs.
        /// </summary>
        public readonly List<string> Calls = [];

        [Inject]
        void Construct(Letter letter) => Calls.Add("base");

        [Inject]
        protected virtual void Fill(Letter letter) => Calls.Add("never");
    }

    sealed class Button : Widget
    {
        /// <summary>
        /// A private method of the same name does not override the one in the base class. Both are
        /// separate methods and both must run.
        /// </summary>
        [Inject]
        void Construct(Letter letter) => Calls.Add("own");

        /// <summary>
        /// Base and derived class both mark this method, but it is one virtual method. It runs
        /// once, with this body, at the place of the base class.
        /// </summary>
        [Inject]
        protected override void Fill(Letter letter) => Calls.Add("overridden");
    }

    [Fact]
    public void Inject_methods_run_once_and_those_of_base_classes_first()
    {
        _project.Bind<Letter>(); // All inject methods need it.
        var button = new Button();
        _project.Inject(button);
        Assert.Equal(["base", "overridden", "own"], button.Calls);
    }

    /// <summary>
    /// The city needs no mayor to be constructed, so it already exists when its inject method asks
    /// for one. The mayor's constructor can then receive that same city.
    /// </summary>
    sealed class City
    {
        public Mayor Mayor;

        [Inject]
        void Construct(Mayor mayor) => Mayor = mayor;
    }

    sealed class Mayor(City city)
    {
        public City City => city;
    }

    [Fact]
    public void Circular_dependencies_can_be_resolved_through_an_inject_method()
    {
        _project.Bind<City>();
        // Without a mayor, the first attempt fails. It must not leave a half-finished city behind.
        Assert.Throws<BindingException>(() => _project.Resolve<City>());

        // If the failed attempt had left its city in the container, this one would return it
        // without a mayor.
        _project.Bind<Mayor>();
        _project.Start();
        var city = _project.Resolve<City>();
        Assert.Same(city, city.Mayor.City);
        Assert.Empty(_faults);
    }

    /// <summary>
    /// Naming the interfaces again makes calls through them reach the throwing methods below. The
    /// constructor is inherited and still logs "new Broken".
    /// </summary>
    sealed class Broken(List<string> log) : LoggedService(log), IInitializable, ITickable, IDisposable
    {
        void IInitializable.Initialize() => throw new InvalidOperationException("no init");

        void ITickable.Tick() => throw new InvalidOperationException("no tick");

        void IDisposable.Dispose() => throw new InvalidOperationException("no end");
    }

    sealed class FailingConstructor
    {
        public FailingConstructor() => throw new InvalidOperationException("no birth");
    }

    sealed class SelfDependentService(SelfDependentService ring)
    {
        public SelfDependentService Inner => ring;
    }

    /// <summary>
    /// It fails one level deeper than the reader, so its message has to name the whole chain of
    /// types.
    /// </summary>
    sealed class UnresolvableService(Reader reader)
    {
        public Reader Reader => reader;
    }

    [Fact]
    public void A_failing_service_is_reported_and_the_others_keep_running()
    {
        _project.Bind<FailingConstructor>();
        _project.Bind<SelfDependentService>();
        _project.Bind<Reader>();
        _project.Bind<UnresolvableService>();
        _project.Bind<Broken>().WithInterfaces();
        _project.Bind<Oven>().WithInterfaces();
        // The first four bindings fail here, one after the other, and the start still goes on to
        // the last two.
        _project.Start();
        _project.Tick();
        _project.Dispose();

        // A service that fails to initialize stays in the container: its tick and its disposal are
        // tried as well, which gives the last two faults below.
        Assert.Equal(["new Broken", "new Oven", "init Oven", "tick Oven", "end Oven"], _log);
        Assert.Collection(
            _faults,
            fault => Assert.EndsWith("no birth", fault),
            fault => Assert.Contains("depends on itself", fault),
            fault => Assert.Matches("There is no binding for .*IMail, needed by .*Reader$", fault),
            fault =>
                Assert.Matches(
                    "There is no binding for .*IMail, needed by .*Reader, needed by .*UnresolvableService$",
                    fault
                ),
            fault => Assert.EndsWith("no init", fault),
            fault => Assert.EndsWith("no tick", fault),
            fault => Assert.EndsWith("no end", fault)
        );
    }
}
