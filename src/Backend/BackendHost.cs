using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Backend.Content;
using Backend.Faults;
using Backend.Services;
using Backend.State;
using Engine;
using Veltrix.Product;

namespace Backend;

/// <summary>
/// Runs the game's web services and content server in the current process. It listens on this machine only, on a port that the system
/// chooses.
/// </summary>
public sealed class BackendHost : IAsyncDisposable, IDisposable
{
    private readonly WebApplication application;
    private readonly CancellationTokenSource stopping = new();
    private Task copyTask = Task.CompletedTask;
    private bool isStopped;

    private BackendHost(WebApplication application, BackendOptions options, StateStore state, ServiceRoutes services)
    {
        this.application = application;
        Options = options;
        State = state;
        Services = services;
        Content = new ContentServer(options);
    }

    public BackendOptions Options { get; }

    /// <summary>The root of all URLs, ending in "/".</summary>
    public Uri Address { get; private set; } = new("http://127.0.0.1/");

    /// <summary>The faults that tests let the backend produce; empty otherwise.</summary>
    public FaultPlan Faults { get; } = new();

    public ServiceRoutes Services { get; }

    public ContentServer Content { get; }

    public StateStore State { get; }

    /// <summary>
    /// Starts a backend, which accepts requests when the task is done. Throws a <see cref="StartProblemException"/> with the cause
    /// and a solution if the saved state can't be used.
    /// </summary>
    public static async Task<BackendHost> StartAsync(BackendOptions options)
    {
        // Building the server and opening the state take equally long, and the game waits for both at its start, so they run in
        // parallel.
        Task<WebApplication> serverTask = Task.Run(() => BuildServer(options));
        (StateStore state, ServiceRoutes services) = OpenState(options);
        try
        {
            var host = new BackendHost(await serverTask.ConfigureAwait(false), options, state, services);
            var pipeline = new RequestPipeline(host, host.stopping.Token);
            host.application.Run(pipeline.HandleRequest);
            await host.application.StartAsync().ConfigureAwait(false);
            string address = host.application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
            host.Address = new Uri(address + "/");
            host.Content.Add($"{options.ProductVersion}/{options.Product}.xml", () => ConfigurationWriter.Write(host.Address, options));
            host.copyTask = host.CopyStateRegularly();
            return host;
        }
        catch
        {
            state.Dispose();
            throw;
        }
    }

    /// <summary>Tells the game the address of this backend and the keys for its requests.</summary>
    public void SetLaunchSettings()
    {
        LaunchSettings.Set("Host", Address.ToString().TrimEnd('/'));
        LaunchSettings.Set("ApiKey", Options.ApiKey);
        LaunchSettings.Set("Secret", Options.Secret);
        LaunchSettings.Set("FileKey", Options.FileKey);
    }

    /// <summary>Starts a backend and blocks until it accepts requests; for use before a program's first frame.</summary>
    public static BackendHost Start(BackendOptions options) => Task.Run(() => StartAsync(options)).GetAwaiter().GetResult();

    /// <summary>Gives running requests two seconds to finish, then copies and closes the state.</summary>
    public async ValueTask DisposeAsync()
    {
        if (Interlocked.Exchange(ref isStopped, true))
        {
            return;
        }
        await stopping.CancelAsync().ConfigureAwait(false);
        using (var limit = new CancellationTokenSource(TimeSpan.FromSeconds(2)))
        {
            await application.StopAsync(limit.Token).ConfigureAwait(false);
        }
        await application.DisposeAsync().ConfigureAwait(false);
        await copyTask.ConfigureAwait(false);
        CopyState();
        State.Dispose();
        stopping.Dispose();
    }

    public void Dispose() => Task.Run(() => DisposeAsync().AsTask()).GetAwaiter().GetResult();

    private static WebApplication BuildServer(BackendOptions options)
    {
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = options.MaxBodyBytes;
            // The game is on the same machine, so a slow request is a fault and would only block others.
            kestrel.Limits.MinRequestBodyDataRate = new MinDataRate(bytesPerSecond: 10_000, gracePeriod: TimeSpan.FromSeconds(5));
            kestrel.Limits.MaxRequestBufferSize = 64 * 1024;
            kestrel.Listen(System.Net.IPAddress.Loopback, 0);
        });
        return builder.Build();
    }

    private static (StateStore State, ServiceRoutes Services) OpenState(BackendOptions options)
    {
        StateStore? state = null;
        try
        {
            state = new StateStore(options.UserFolder.Length == 0 ? "" : Path.Combine(options.UserFolder, "backend.db"), options.Clock);
            options.LoadKeys(state);
            return (state, new ServiceRoutes(state, options));
        }
        catch (Exception failure)
        {
            state?.Dispose();
            if (StateProblem.Explain(failure, options.UserFolder) is { } problem)
            {
                throw problem;
            }
            throw;
        }
    }

    /// <summary>Copies the state a minute after the start, in case the last run crashed, and every hour from then on.</summary>
    private async Task CopyStateRegularly()
    {
        TimeSpan pause = TimeSpan.FromMinutes(1);
        while (true)
        {
            await Task.Delay(pause, Options.Clock, stopping.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (stopping.IsCancellationRequested)
            {
                return;
            }
            CopyState();
            pause = TimeSpan.FromHours(1);
        }
    }

    private void CopyState()
    {
        try
        {
            State.Copy();
        }
        catch (Exception failure) when (failure is SqliteException or IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Options.Log($"No copy of the saved progress could be made: {failure.Message}");
        }
    }
}
