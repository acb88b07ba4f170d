// The framework's global usings apply here, too.
global using System.Linq;
global using Support;
global using Xunit;
