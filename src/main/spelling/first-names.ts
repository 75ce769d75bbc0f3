/**
 * First names of the eight languages. A novel in one has people from the others, and each dictionary
 * has few names but those of its own country.
 */
export const FIRST_NAMES: readonly string[] = `
Aaron Aasmund Abel Abigail Abílio Achille Achim Adam Adela Adelaide Adele Adèle Adelheid Adélia
Adeline Adolfo Adrian Adrián Adriana Adriano Adrien Adrienne Afonso Agata Agatha Agathe Åge Agnes
Agnès Agnese Agnethe Agostino Ågot Agustín Aidan Aileen Ailsa Aimée Aitana Aitor Aksel Alain Alan
Alasdair Alba Albane Albert Albertina Albertine Alberto Albrecht Alcides Aldo Alec Alejandra
Alejandro Alessandra Alessandro Alessia Alessio Alex Alexander Alexandra Alexandre Alexis Alfie
Alfons Alfonso Alfred Alfredo Alice Alicia Aline Alison Alistair Alix Allison Alma Almudena Alois
Alphonse Álvaro Amadeu Amalia Amália Amalie Amanda Amandine Amber Ambroise Amedeo Amelia Amélia
Amélie Américo Amparo Amund Amy Ana Anabela Anaïs Anastasia Anatole Anders Andi André Andrea
Andreas Andrée Andreia Andrés Andrew Andy Ane Anette Ange Ángel Angela Ángela Ângela Angèle
Ángeles Angélique Ângelo Angus Aníbal Anita Anja Anke Ann Anna Annabel Annalisa Annamaria Anne
Annegret Annelie Anneliese Annemarie Annette Anni Annick Annie Annika Anniken Anselmo Ansgar Ante
Anthony Antje Antoine Antoinette Anton Antonella Antonia Antónia Antônia Antonio António Antônio
Aoife Apolline April Araceli Archie Are Ariane Arianna Arild Arlindo Armand Armando Armelle Armin
Armindo Arnaldo Arnaud Arne Arnfinn Arno Arnold Arnstein Arsène Arthur Artur Arturo Arvid Asbjørn
Ascensión Åse Åshild Ashley Aslak Aslaug Asle Åsmund Åsne Astri Astrid Asunción Attilio Aubin Aud
Aude Audrey Audun August Augusta Auguste Augustin Augusto Aurélie Aurélien Aurelio Aurélio Aurora
Aurore Austin Ava Axel Axelle Azucena Baard Babette Baltasar Balthasar Baptiste Barbara Bárbara
Bärbel Bård Barnabé Barnaby Barry Barthélemy Bartolomé Bartolomeo Basil Basile Bastian Bastien
Beate Beatrice Béatrice Beatriz Becky Begoña Belén Bella Belmiro Ben Bénédicte Benedikt Benedita
Benedito Benito Benjamin Benjamín Benno Benoît Bente Bento Berit Bernadette Bernard Bernardo Bernd
Bernhard Berta Berthe Bertie Bertine Bertold Bertrand Bess Beth Bethany Betsy Bettina Betty
Beverly Biagio Bianca Bice Bill Billy Birger Birgit Birgitte Birte Bjarne Björn Bjørg Bjørn
Bjørnar Blaise Blake Blanca Blanche Blandine Blas Bob Bobby Bodil Bodo Bonnie Borghild Boris Borja
Brad Brage Brandon Brás Brenda Brendan Brent Brett Børge Brian Bridget Brigida Brigitte Brit Britt
Britta Bronwyn Bruce Bruna Bruno Bryan Brynhild Brynjar Burkhard Caetano Caitlin Caleb Callum
Cameron Camila Camilla Camille Candela Caridad Carl Carla Carlo Carlos Carlota Carlotta Carmela
Carmelo Carmen Carmine Carol Carole Carolin Carolina Caroline Carrie Carsten Carys Casey Casimiro
Caspar Cassie Catalina Catarina Caterina Catherine Cathrine Cathy Catriona Cayetana Cayetano Cecil
Cécile Cecilia Cecília Cecily Cédric Celeste Céleste Célestin Celia Célia Céline César Cesare Chad
Chantal Charles Charlie Charlotte Chelo Chelsea Cheryl Chester Chiara Chloe Chloé Chris Christa
Christel Christelle Christian Christiane Christina Christine Christoph Christophe Christopher
Chuck Ciara Ciaran Cindy Cíntia Cinzia Ciro Claire Clara Clarence Clarice Clarisse Clark Claude
Claudia Cláudia Claudine Claudio Cláudio Claus Clelia Clémence Clemens Clément Clemente Clémentine
Clifford Clint Clive Clotilde Cody Colette Colin Coline Côme Conceição Concepción Concetta Concha
Conchita Connor Conor Conrad Constança Constance Constantin Constanze Consuelo Cora Cordelia
Corentin Corinne Cormac Cornelia Cornelius Corrado Cosimo Costanza Courtney Craig Cristian
Cristiana Cristiano Cristina Cristóbal Cruz Crystal Curro Curtis Custódio Cynthia Cyril Cyrille
Dag Dagfinn Dagmar Dagny Daisy Dale Dalila Damian Damián Damiano Damien Dan Dana Daniel Daniela
Daniele Danièle Danielle Danny Daphne Dario Darío Darren Dave David Davide Dawn Dean Debbie Debora
Débora Deborah Declan Deirdre Delfina Delia Delphine Denis Denise Dennis Deolinda Derek Dermot
Désiré Detlef Diana Diane Dick Didier Diego Dieter Dietmar Dietrich Dina Dinis Dino Diogo Dirk
Dolores Domenico Domingo Domingos Dominic Dominik Dominique Donald Donata Donatella Donato Donna
Dora Doris Dorothea Dorothee Dorothée Dorothy Doug Douglas Duarte Dudley Duncan Dylan Eamon Earl
Ebba Eberhard Eckart Eckhard Ed Edda Eddie Edeltraud Edgar Edite Edith Édith Edmond Edmund Edmundo
Edna Edoardo Édouard Eduarda Eduardo Edvard Edward Edwin Efraín Egil Egon Eileen Eilert Eilidh
Einar Eirik Eirin Eivind Ekkehard Elaine Eleanor Elena Eleonora Eléonore Éléonore Elfriede Eli
Eliana Éliane Elias Élie Elin Elio Elisa Elisabeth Élisabeth Elisabetta Elise Élise Eliza
Elizabeth Elke Ella Ellen Elli Ellie Elling Ellinor Elliot Élodie Éloi Eloísa Éloïse Elsa Else
Elsie Elvira Emanuela Emanuele Emil Émile Emilia Emília Emiliano Emilie Émilie Émilien Emilio
Emílio Emily Emma Emmanuel Emmanuelle Emmi Emmy Encarna Encarnación Endre Enea Enrica Enrico
Enrique Enriqueta Enzo Eoin Erhard Eric Éric Erica Erich Erik Erika Erin Erlend Erling Ermelinda
Erminia Erna Ernest Ernesto Ernst Erwin Esme Esmeralda Espen Esperanza Esteban Estela Estelle
Ester Esther Ethan Ethel Étienne Ettore Eugen Eugene Eugène Eugenia Eugénia Eugênia Eugénie
Eugenio Eugénio Eugênio Eulalia Eulalie Eunice Eusebio Eva Evan Evaristo Eve Evelin Evelina Evelyn
Évelyne Even Ewald Ewan Eystein Ezio Fabian Fabián Fabiana Fabien Fabienne Fabio Fábio Fabrice
Fabrizio Faith Fanny Fátima Fausto Federica Federico Felice Félicie Félicité Felicity Felipe Felix
Félix Ferdinand Ferdinando Fergus Fermín Fernand Fernanda Fernande Fernando Filipa Filipe Filippo
Filomena Finja Finn Fiona Fionn Fiorella Firmin Flavia Flávia Flavie Flavio Flávio Fleur Flora
Florbela Florence Florent Florian Floyd Folker Franca Frances Francesca Francesco Francis
Francisca Francisco Franco François Françoise Frank Frankie Franz Franziska Frauke Fred Freddie
Frédéric Frederick Frederico Frédérique Fredrik Frida Frieda Friederike Friedhelm Friedrich Fritz
Frode Fulvio Gabi Gabriel Gabriela Gabriele Gabriella Gabrielle Gaël Gaëlle Gaétan Gaetano Gaia
Gail Gareth Gary Gaspar Gaspard Gaston Gautier Gavin Geir Gema Gemma Geneviève Gennaro Geoffrey
Geoffroy Georg George Georges Georgette Georgia Georgina Gerald Gérald Geraldine Geraldo Gerard
Gérard Gerardo Gerd Gerda Gerhard Gerlinde Germain Germaine Germán Gernot Gero Gert Gertie Gertrud
Gertrude Gesine Gethin Ghislaine Giacinta Giacomo Giada Gian Gianfranco Gianluca Gianna Gianni
Gianpaolo Gigi Gil Gilbert Gilberte Gilberto Giles Gilles Gillian Gina Ginette Ginny Gino
Gioacchino Giorgia Giorgio Giovanna Giovanni Girolamo Gisela Gisèle Gisle Gitta Giuditta Giulia
Giuliana Giuliano Giulietta Giulio Giuseppe Giuseppina Giusi Giustina Gjertrud Gladys Glen Gloria
Glória Gonçalo Gontran Gonzalo Gordon Gottfried Gotthold Götz Graça Grace Graham Grant Grazia
Graziella Greg Grégoire Gregor Gregorio Gregory Grégory Greta Gretchen Grete Gro Guadalupe
Gudbrand Gudmund Gudrun Guendalina Guglielmo Guido Guilherme Guilhermina Guillaume Guillermina
Guillermo Gunhild Gunn Gunnar Günter Gunther Günther Gunvor Guri Guro Gus Gustav Gustave Gustavo
Guttorm Guy Gwen Gwenaëlle Gwendolyn Gwyneth Håkon Halfdan Halldis Hallgeir Hallvard Halvard
Halvor Hamish Hank Hanna Hannah Hanne Hannes Hanno Hans Harald Harold Harriet Harry Hartmut Harvey
Håvard Hazel Heather Hector Héctor Hedda Hedvig Hedwig Hege Heidemarie Heidi Heike Heiko Heiner
Heinrich Heinz Heitor Helen Helena Helene Hélène Helga Helge Hélio Helmut Héloïse Hendrik Henning
Henny Henri Henrietta Henriette Henrik Henrique Henriqueta Henry Herbert Herborg Herman Hermann
Hermine Herminia Hermínia Hernán Herta Hervé Hilario Hilary Hilda Hilde Hildegard Hippolyte
Hjalmar Hjørdis Holger Holly Honoré Honorine Hope Horace Horacio Horácio Horst Hortense Howard
Hubert Hugh Hugo Hugues Humberto Humphrey Iain Ian Ida Idun Ifan Ignacio Ignazio Iker Ilaria Ilda
Ilka Ilona Ilse Imke Immacolata Immanuel Imogen Inácio Ines Inès Inés Inês Inga Inge Ingebjørg
Ingeborg Inger Ingo Ingrid Ingunn Ingvild Inka Inmaculada Inocencio Iolanda Irene Irène Irina Iris
Irma Irmgard Isaac Isabel Isabella Isabelle Isaiah Isaura Iselin Isidore Isidoro Isidro Isla
Ismael Isolde Italo Ivan Iván Ivana Ivano Ivar Iver Øivind Ivo Ivy Jacinta Jacinto Jack Jackie
Jackson Jacob Jacobo Jacopo Jacqueline Jacques Jade Jaime Jake Jakob James Jamie Jan Jana Jane
Janet Janice Janina Janne Jannicke Jannik Januário Jared Jarle Jasmine Jason Jasper Javier Jay
Jean Jeanne Jeannette Jeannine Jeannot Jeff Jeffrey Jemima Jenna Jennifer Jenny Jens Jeremiah
Jérémie Jeremy Jerome Jérôme Jerónimo Jerry Jess Jesse Jessica Jesús Jill Jim Jimena Jimmy Jo
Joachim Joakim Joan Joana Joanna Joanne João Joaquim Joaquín Joaquina Jocelyn Jochen Jodie Joe
Joel Joël Joëlle Johan Johann Johanna Johanne Johannes John Johnny Jonah Jonas Jonathan Jordan
Jörg Jorge Jorunn José Josef Josefa Josefina Josefine Joseph Josephine Joséphine Josette Josh
Joshua Josiane Jost Jostein Josué Joy Joyce Jørgen Jørn Juan Juana Juanita Juanito Judith Judy
Jules Julia Júlia Julian Julián Juliana Juliane Juliano Julie Julien Juliet Julieta Juliette Julio
Júlio Julius June Júnior Jürgen Justin Justine Jutta Kai Kaja Kajsa Kåre Karen Kari Karianne Karin
Karine Karl Karla Karlheinz Karoline Karsten Kaspar Kasper Kate Katharina Käthe Katherine Kathleen
Kathrin Kathryn Kathy Katie Katja Katrin Katrine Kay Keith Kelly Ken Kenneth Kenny Kerstin Ketil
Kevin Kieran Kilian Kim Kirsten Kirsty Kitty Kjartan Kjell Kjersti Kjerstin Kjetil Klara Klaus
Knut Konrad Konstantin Konstanze Korbinian Kristian Kristin Kristine Kristoffer Kurt Kyle Lachlan
Laetitia Lage Laila Lance Lara Larissa Larry Lars Lasse Laura Laure Lauren Laurence Laurent
Laurenz Laurinda Lavinia Lawrence Lazare Lázaro Lea Léa Leah Leandro Lee Leif Lena Leni Lennart
Leo Leocadia Leon Léon Leonard Léonard Leonardo Leonhard Leonie Léonie Leonor Leonora Leopold
Léopold Leroy Leslie Lester Leticia Letícia Letizia Levin Lewis Lia Liam Lidia Lídia Liesbeth
Liesel Lieselotte Lígia Liliana Liliane Lilli Lily Lina Linda Lindsay Line Linn Linnea Linus
Lionel Lisa Lisbeth Lise Liselotte Lisette Liv Live Livia Livio Liz Lizzie Lizzy Lloyd Logan Loïc
Lois Lola Lolita Lorella Lorena Lorenz Lorenza Lorenzo Loretta Lorna Lorraine Lothar Lotte Lottie
Lou Louis Louisa Louise Lourdes Lourenço Luc Luca Lucas Lucia Lucía Lúcia Luciana Luciano Lucie
Lucien Lucienne Lucile Lucinda Lucio Lúcio Lucius Lucrecia Lucrezia Lucy Ludger Ludivine Ludovic
Ludovica Ludovico Ludvig Ludwig Luigi Luigia Luis Luís Luisa Luísa Luiz Luiza Lukas Luke Lurdes
Lutz Luz Luzia Lydia Lynn Mabel Macarena Madalena Maddalena Maddie Madeleine Madison Mads Mae
Maeve Mafalda Magali Magda Magdalena Maggie Magne Magnhild Magnus Maike Mairi Maisie Maja Malcolm
Malin Malte Mandy Manfred Manfredi Manolito Manolo Manon Manuel Manuela Mara Marc Marcel Marcela
Marceline Marcelino Marcella Marcelle Marcello Marcelo Marcia Márcia Márcio Marco Marcos Marcus
Margaret Margarete Margarethe Margarida Margarita Margaux Margery Margherita Margit Margot Margret
Marguerite Mari Maria María Marian Mariana Marianna Marianne Mariano Maribel Marie Mariella
Marielle Marika Marília Marilyn Marin Marina Marine Mario Mário Marion Marisa Marisol Marit Marius
Marjorie Mark Marlene Marlies Marshall Marta Marte Martha Marthe Martial Martim Martin Martín
Martina Martine Martino Marvin Mary Marzia Mason Massimiliano Massimo Mateo Mateus Mathias Mathieu
Mathilde Mathis Matias Matías Matilda Matilde Mats Matt Matteo Matthew Matthias Matthieu Mattia
Maud Maude Maureen Maurice Mauricio Maurício Maurizio Mavis Max Maxence Maxime Maximilian
Maximiliano Maxine Maxwell May Mechthild Megan Meike Melania Melanie Mélanie Melchior Melissa
Mélissa Melvin Mercedes Meredith Merete Merle Meta Mette Mia Michael Michaela Michel Michela
Michelangelo Michele Michèle Micheline Michelle Mickey Miguel Mike Mikkel Mila Milagros Mildred
Milena Miles Millie Milly Milton Minna Minnie Miranda Mireille Mirella Miriam Mirjam Mirko
Mitchell Modesto Moira Molly Mona Monica Mónica Mônica Monika Monique Montgomery Montserrat Morag
Morgan Morgane Moritz Morten Mortimer Muriel Myrtle Nadège Nadia Nadine Nadja Nan Nancy Nando
Naomi Narve Natale Natalia Natália Natalie Natasha Nathalie Nathan Nathaniel Nazaré Nazario Ned
Neil Nele Nell Nellie Nello Nelson Nélson Nerea Neusa Neville Niall Niamh Nicholas Nick Nicky
Nicola Nicolas Nicolás Nicole Nicoletta Nicolò Nieves Nigel Niklas Nikolai Nikolaus Nils Nina Nino
Ninon Noah Noé Noel Noël Noelia Noëlle Noemi Noémia Noémie Nora Norbert Norberto Norma Norman
Novella Nuno Nunzia Nuria Octave Octavio Odd Oddbjørg Oddny Oddvar Odete Odette Odile Oisin Ola
Olaf Olaug Olav Olavo Ole Olga Olimpia Oline Olive Oliver Olivia Olívia Olivier Ollie Olwen Olympe
Ondine Onofrio Orazio Oreste Orietta Orla Orlando Ornella Orsola Ortwin Oscar Óscar Oskar Osvaldo
Oswald Otávio Otis Ottar Ottavia Ottavio Otto Ottone Ove Owen Pablo Paca Paco Padraig Paige
Palmira Paloma Pamela Paola Paolo Pascal Pascale Pascual Pasquale Pat Patience Patrice Patricia
Patrícia Patrick Patrizia Patsy Patty Paul Paula Paulette Paulina Pauline Paulino Paulo Pearl
Peder Pedro Peggy Penelope Penny Pepa Pepe Pepita Per Percy Pernille Perrine Perry Pete Peter
Petra Petter Phil Philibert Philip Philipp Philippa Philippe Phillip Phineas Phoebe Phyllis Pia
Piedade Pierangela Pierluigi Piero Pierre Pierrette Pierrot Pietro Pilar Pina Pino Pippa Pippo
Polly Poppy Preben Primo Primrose Priscila Priscilla Prosper Prudence Pura Purificación Quentin
Quincy Quinn Quique Quitéria Rachel Rafael Rafaela Raffaele Raffaella Ragna Ragnar Ragnhild
Raimondo Raimundo Rainer Rakel Ralf Ralph Ramiro Ramón Ramona Randall Randi Randy Rannveig Raoul
Raphaël Raphaëlle Raquel Rasmus Raul Raúl Raymond Raymonde Rebeca Rebecca Regina Reginald Regine
Régine Régis Reidar Reidun Reiner Reinhard Reinhold Remedios Rémi Rémy Renata Renate Renato Renaud
René Renée Renzo Rex Rhoda Rhys Ricardo Riccardo Richard Rick Ricky Rieke Rigoberto Riley Rita
Ørjan Roald Roar Rob Robert Roberta Roberto Robin Rocco Rocío Roderick Rodney Rodolfo Rodrigo
Rogelio Roger Rogério Roisin Roland Rolande Rolf Romain Román Romane Romeo Romeu Romolo Romy Ron
Ronald Ronan Ronja Ronnie Ronny Rory Rosa Rosalba Rosalia Rosalía Rosália Rosalie Rosalind Rosanna
Rosaria Rosario Rosário Rose Roseline Rosella Rosemarie Rosemary Rosie Rosina Ross Rossana
Rossella Roswitha Rowan Roxane Roy Ruben Rubén Rúben Ruby Rudi Rüdiger Rudolf Rudy Rufino Rufus
Ruggero Rui Runa Rune Rupert Russell Ruth Ryan Sabina Sabine Sabrina Sadie Sally Salomé Salvador
Salvatore Sam Samantha Samson Samuel Samuele Sancho Sander Sandra Sandrine Sandro Sandy Santiago
Santina Santino Santo Sara Sarah Saskia Saul Saúl Savannah Saverio Scarlett Scott Sean Sebastian
Sebastián Sebastiano Sebastião Sébastien Selina Selma Sepp Serafina Séraphin Séraphine Serena
Serge Sergio Sérgio Seth Séverine Severino Shane Shannon Sharon Shaun Shawn Sheila Shelley Shirley
Sidney Sidonie Siegfried Sieglinde Siegmund Sienna Sigbjørn Sigmund Signe Sigrid Sigrun Sigurd
Sigve Silas Silje Silke Silvana Silvano Silvia Sílvia Silvio Simão Simen Simon Simón Simona Simone
Sindre Sinead Siobhan Siri Siv Sivert Sjur Sølvi Sofia Sofía Sofie Sol Solange Soledad Solène
Solvei Solveig Sondre Sonia Sónia Sônia Sonja Sönke Sophia Sophie Spencer Stacy Stan Stanislas
Stanley Stefan Stefania Stefanie Stefano Steffen Steffi Stein Steinar Stella Stéphane Stephanie
Stéphanie Stephen Steve Steven Stewart Stian Stig Stine Stuart Sue Summer Sunniva Susan Susana
Susanna Susannah Susanne Susie Suzanne Suzette Svein Sven Svenja Sverre Sybil Sybille Sydney
Sylvain Sylvestre Sylvette Sylvi Sylvia Sylvie Synne Synnøve Tabitha Tamara Tamsin Tânia Tanja
Tara Tarjei Tatiana Tecla Ted Teddy Teo Teodoro Terence Teresa Teresinha Terje Terry Tess Tessa
Thea Thelma Theo Théo Theodor Theodora Theodore Théodore Théophile Theresa Therese Thérèse
Thibault Thibaut Thierry Thilo Thomas Thorsten Thorvald Tiago Till Tilman Tim Timo Timoteo
Timothée Timothy Tina Tiril Tito Tiziana Tiziano Tobias Toby Todd Tom Tomas Tomás Tomé Tommaso
Tommy Tone Toni Tonino Tonje Toño Tony Tor Tora Torben Torbjørn Tord Tore Torfinn Torgeir Torhild
Torild Torill Torkel Torleif Tormod Torstein Torsten Torunn Toussaint Tove Tracy Traudl Travis
Trevor Trine Trinidad Tristan Trond Trude Trudy Truls Trygve Tullio Turid Tuva Tyler Udo Ugo Ulf
Uli Ulla Ulrich Ulrik Ulrike Ulysses Umberto Una Une Unni Urs Ursel Ursula Úrsula Ute Uwe Valentim
Valentin Valentín Valentina Valentine Valentino Valeria Valerie Valérie Valerio Vanesa Vanessa
Vânia Vasco Vebjørn Vega Vegar Vegard Vera Verena Vernon Veronica Verónica Verônica Veronika
Véronique Vetle Vibeke Vic Vicenta Vicente Victoire Victor Víctor Victoria Vidar Vigdis Viktor
Viktoria Vilde Villy Vincent Vincenza Vincenzo Vinzenz Viola Violante Violet Violeta Virgilio
Virgílio Virginia Virgínia Virginie Virtudes Visitación Vito Vítor Vitória Vittore Vittoria
Vittorio Vivian Viviana Viviane Vivienne Volker Vroni Walburga Waldemar Wallace Walter Waltraud
Wanda Warren Wayne Wenche Wendy Wenzel Werner Wesley Wiebke Wilbur Wilfred Wilfried Wilhelm
Wilhelmine Will Willi William Willie Willow Willy Winfried Winifred Winnie Winston Wolf Wolfgang
Wolfram Wyatt Xaver Xavier Ximena Yann Yannick Ylva Yngvar Yngve Yolanda Yolande Øystein Yves
Yvette Øyvind Yvon Yvonne Zach Zacharie Zachary Zack Zara Zé Zeca Zeferino Zelda Zélia Zélie Zeno
Zita Zoe Zoé Zoraida Zulmira
`
  .trim()
  .split(/\s+/)
