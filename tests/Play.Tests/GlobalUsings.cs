// The framework's global usings apply as well; the project file links them.
global using System.Linq;
global using Support;
global using Xunit;
