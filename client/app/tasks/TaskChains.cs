namespace Korvo.Tasks;

/// <summary>
/// Runs tasks one after another or in parallel. Subscribing to the result starts them, so all tasks can be created
/// before.
/// </summary>
public static class TaskChains
{
    /// <summary>
    /// Starts <paramref name="next"/> when <paramref name="first"/> has ended successfully, and disposes the first one
    /// after that. The result has the values of the next one.
    /// </summary>
    public static IObservable<TNext> ContinueWith<T, TNext>(this IObservable<T> first, IObservable<TNext> next) =>
        new Continuation<T, TNext>(first, next);

    /// <summary>Runs the tasks one after another.</summary>
    public static IObservable<ITask> Chain(params ITask[] tasks) =>
        tasks.Skip(1).Aggregate((IObservable<ITask>)tasks[0], ContinueWith);

    /// <summary>
    /// Runs all tasks in parallel, and returns their last values at the end. An error cancels the other tasks.
    /// </summary>
    public static IObservable<T[]> WhenAll<T>(params IObservable<T>[] all) => new Join<T>(all);

    public static IDisposable Subscribe<T>(
        this IObservable<T> source,
        Action<T> onNext,
        Action<Exception> onError,
        Action onCompleted = null
    ) => source.Subscribe(new Observer<T>(onNext, onError, onCompleted));

    sealed class Observer<T>(Action<T> onNext, Action<Exception> onError, Action onCompleted) : IObserver<T>
    {
        public void OnNext(T value) => onNext(value);

        public void OnError(Exception error) => onError(error);

        public void OnCompleted() => onCompleted?.Invoke();
    }

    /// <summary>
    /// A subscription that can be disposed before it is set. This happens if the source ends during Subscribe.
    /// </summary>
    struct Subscription
    {
        IDisposable _subscription;
        bool _isDisposed;

        public void Set(IDisposable subscription)
        {
            _subscription = subscription;
            if (_isDisposed)
                subscription?.Dispose();
        }

        public void Dispose()
        {
            if (!_isDisposed)
                _subscription?.Dispose();
            _isDisposed = true;
        }
    }

    sealed class Continuation<T, TNext>(IObservable<T> first, IObservable<TNext> next) : IObservable<TNext>
    {
        public IDisposable Subscribe(IObserver<TNext> observer)
        {
            var run = new Run(next, observer);
            run.Start(first);
            return run;
        }

        sealed class Run(IObservable<TNext> next, IObserver<TNext> observer) : IObserver<T>, IDisposable
        {
            Subscription _first;
            Subscription _next;
            bool _hasValue;

            /// <summary>Whether the chain has failed or was disposed. Results that come after that are ignored.</summary>
            bool _isOver;

            public void Start(IObservable<T> first) => _first.Set(first.Subscribe(this));

            public void OnNext(T value) => _hasValue = true;

            public void OnError(Exception error)
            {
                if (_isOver)
                    return;
                observer.OnError(error);
                Dispose();
            }

            public void OnCompleted()
            {
                if (_isOver)
                    return;
                if (_hasValue)
                    _next.Set(next.Subscribe(OnNextValue, OnError, Complete));
                else
                    observer.OnCompleted(); // Never happens with tasks, because each has itself as its value.
                _first.Dispose();
            }

            void OnNextValue(TNext value)
            {
                if (!_isOver)
                    observer.OnNext(value);
            }

            void Complete()
            {
                if (!_isOver)
                    observer.OnCompleted();
            }

            public void Dispose()
            {
                _isOver = true;
                _first.Dispose();
                _next.Dispose();
            }
        }
    }

    sealed class Join<T>(IObservable<T>[] all) : IObservable<T[]>
    {
        public IDisposable Subscribe(IObserver<T[]> observer)
        {
            var run = new Run(all.Length, observer);
            run.Start(all);
            return run;
        }

        sealed class Run(int count, IObserver<T[]> observer) : IDisposable
        {
            readonly T[] _values = new T[count];
            readonly Subscription[] _subscriptions = new Subscription[count];
            int _running = count;
            bool _isOver;

            public void Start(IObservable<T>[] all)
            {
                if (all.Length == 0)
                    Finish();
                for (int i = 0; i < all.Length && !_isOver; i++)
                {
                    int chain = i;
                    var subscription = all[i].Subscribe(value => _values[chain] = value, Fail, OnOneCompleted);
                    _subscriptions[i].Set(subscription);
                }
            }

            void OnOneCompleted()
            {
                _running--;
                if (_running == 0 && !_isOver)
                    Finish();
            }

            void Finish()
            {
                _isOver = true;
                observer.OnNext(_values);
                observer.OnCompleted();
            }

            void Fail(Exception error)
            {
                if (_isOver)
                    return;
                _isOver = true;
                observer.OnError(error);
                Dispose();
            }

            public void Dispose()
            {
                _isOver = true;
                for (int i = 0; i < _subscriptions.Length; i++)
                    _subscriptions[i].Dispose();
            }
        }
    }
}
